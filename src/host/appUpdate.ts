import { target } from './system'

export interface InstalledVersion {
  versionCode: number | string
  versionName: string
}

/** The manifest's version. */
const built: InstalledVersion = { versionCode: Number(process.env.UNI_APP_VERSION_CODE), versionName: process.env.UNI_APP_VERSION_NAME! }

/** The installed version; the browser and the mini program are always the one that was built. */
export function getCurrentNo(then: (installed: InstalledVersion) => void) {
  // #ifdef APP-PLUS
  plus.runtime.getProperty(plus.runtime.appid!, info =>
    then({ versionCode: info.versionCode ?? built.versionCode, versionName: info.version ?? '' }))
  // #endif
  // #ifndef APP-PLUS
  then(built)
  // #endif
}

/** Only the phone app installs new versions of itself. */
export const canInstall = () => target === 'app'

/** Leaves the download and the installation to the system. */
export function openDownload(url: string) {
  // #ifdef APP-PLUS
  plus.runtime.openURL(url)
  // #endif
  void url
}
