import { builtInVersion } from './system'

export interface InstalledVersion {
  versionCode: number | string
  versionName: string
}

/** The installed version; the browser and the mini program are always the one that was built. */
export function getCurrentNo(then: (installed: InstalledVersion) => void) {
  // #ifdef APP-PLUS
  plus.runtime.getProperty(plus.runtime.appid!, info =>
    then({ versionCode: info.versionCode ?? builtInVersion, versionName: info.version ?? '' }))
  // #endif
  // #ifndef APP-PLUS
  then({ versionCode: builtInVersion, versionName: '1.0.5.0' })
  // #endif
}

/** Only the phone app installs new versions of itself. */
export function canInstall() {
  let able = false
  // #ifdef APP-PLUS
  able = true
  // #endif
  return able
}

/** Leaves the download and the installation to the system. */
export function openDownload(url: string) {
  // #ifdef APP-PLUS
  plus.runtime.openURL(url)
  // #endif
  void url
}
