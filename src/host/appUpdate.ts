import { platform } from './system'

export interface InstalledVersion {
  versionCode: number | string
  versionName: string
}

/** The version in the manifest when the app was built. */
const builtVersion: InstalledVersion = {
  versionCode: Number(process.env.UNI_APP_VERSION_CODE),
  versionName: process.env.UNI_APP_VERSION_NAME!,
}

/** Passes the installed version to `then`. In the browser and the mini program, it is always `builtVersion`. */
export function getCurrentNo(then: (installed: InstalledVersion) => void) {
  // #ifdef APP-PLUS
  plus.runtime.getProperty(plus.runtime.appid!, info =>
    then({ versionCode: info.versionCode ?? builtVersion.versionCode, versionName: info.version ?? '' }))
  // #endif
  // #ifndef APP-PLUS
  then(builtVersion)
  // #endif
}

/** Whether users install new versions themselves (phone app). Other platforms load them automatically. */
export const needsManualUpdates = () => platform === 'app'

/** Opens the download in the system's browser. The user installs the new version from there. */
export function openDownload(url: string) {
  // #ifdef APP-PLUS
  plus.runtime.openURL(url)
  // #endif
}
