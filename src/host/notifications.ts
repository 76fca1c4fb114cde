import { platform } from './system'

/** Opens Android's notification settings for this app, or the app's details page before Android 5. */
export function openNotificationSettings() {
  // #ifdef APP-PLUS
  const main = plus.android.runtimeMainActivity() as any
  const Intent = plus.android.importClass('android.content.Intent') as any
  const { SDK_INT } = (plus.android.importClass('android.os.Build') as any).VERSION
  const name = main.getPackageName()
  let intent
  if (SDK_INT >= 26) {
    intent = new Intent('android.settings.APP_NOTIFICATION_SETTINGS')
    intent.putExtra('android.provider.extra.APP_PACKAGE', name)
  }
  else if (SDK_INT >= 21) {
    intent = new Intent('android.settings.APP_NOTIFICATION_SETTINGS')
    intent.putExtra('app_package', name)
    intent.putExtra('app_uid', main.getApplicationInfo().plusGetAttribute('uid'))
  }
  else {
    const Uri = plus.android.importClass('android.net.Uri') as any
    intent = new Intent('android.settings.APPLICATION_DETAILS_SETTINGS', Uri.fromParts('package', name, null))
  }
  main.startActivity(intent)
  // #endif
}

export const isAndroidApp = () => platform === 'app' && plus.os.name === 'Android'
