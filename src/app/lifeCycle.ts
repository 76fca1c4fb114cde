import { getCurrentNo } from '@/host/appUpdate'
import { removeTempFile } from '@/host/fileStore'
import { onReconnect } from '@/host/network'
import { canGoBackInBrowser } from '@/host/route'
import { runsInWechat } from '@/host/signIn'
import { loadFont, onStorageChange, systemInfo } from '@/host/system'
import { siteInfo } from '@/siteInfo'
import { nextPageShow } from '@/state/navigation'
import { sender, setFirstRoute } from '@/state/sender'
import { globalData, identity } from '@/state/session'
import { invalidateShared, read, remove, write } from '@/host/storage'
import { refreshSession, refreshTerms } from './account'
import { loadBranding } from './branding'
import { dropForgottenFiles } from './drafts'
import { checkWxSetting, stopLocationReminder } from './position'
import { authorLogin, followSignIn } from './signIn'
import { startSessionTimers, stopSessionTimers } from './timers'
import { checkAppUpdate, updateManager } from './updates'

/** What earlier runs left behind and this one must not find. */
const staleKeys = [
  'workOrderWhere',
  'OrderListScreen',
  'workOrderHasWhere',
  'OrderListScreenHas',
  'FeedBackWhere',
  'FeedBackListScreen',
  'FeedBackHasWhere',
  'FeedBackScreenHas',
  'produceBillHasWhere',
  'produceBillWhere',
  'userId',
  'produce_config',
]

/** The commercial fonts lie with the deployment, never in the build. */
const fonts = { 'shuzi': '/Trade Gothic LT Bold Condensed No. 20.ttf', 'mine-number': '/Bahnschrift.ttf', 'DINPro': '/DINPro-Bold.ttf' }

export function onLaunch({ path = '' }: { path?: string } = {}) {
  setFirstRoute(path)
  globalData.api_root = siteInfo.siteRoot
  staleKeys.forEach(remove)
  // A browser that loads the app anew, as phones do by themselves, has its customer still before it.
  if (!canGoBackInBrowser())
    remove('portal_user')
  // WeChat gives a mini program little room, and never empties it: after some hundred photos no further one could be sent.
  removeTempFile()
  dropForgottenFiles().catch(reason => console.log('Failed to clean up local files', reason))
  Object.entries(fonts).forEach(([family, file]) => loadFont(family, siteInfo.fontRoot + file))
  globalData.systemInfo = systemInfo()
  globalData.environment = globalData.systemInfo.environment ?? ''
  if (read('isWechat') && read('token') && !sender().isCustomer) {
    if (runsInWechat())
      authorLogin()
    checkWxSetting()
  }
  checkAppUpdate()
  restoreSession()
  onStorageChange('token', (token, before) => {
    // Signing out there counts here as well.
    if (!token && before === globalData.token) {
      globalData.token = null
      remove('token')
    }
    followSignIn()
  })
}

function restoreSession() {
  const enterpriseId = read('enterpriseId')
  // A token without its user belongs to nobody.
  if (identity() && read('token'))
    globalData.token = read('token')!
  if (enterpriseId)
    globalData.enterprise_id = enterpriseId
}

let listening = false

export async function onShow() {
  // Whoever is known here may have signed in once more beside a window that was away. Who has signed out stays so.
  nextPageShow().then(() => identity() && followSignIn())
  // A code that was scanned meanwhile may have the host open another page than the one that was left.
  const arrival = getCurrentPages().length ? nextPageShow() : undefined
  invalidateShared()
  getCurrentNo(({ versionCode }) => write('localVersion', versionCode))
  restoreSession()
  loadBranding()
  if (!listening) {
    listening = true
    uni.$on('connectStatusChange', (status: unknown) => {
      globalData.connectStatus = status
      console.log(status === 1 ? 'Connected' : 'Disconnected')
    })
    onReconnect(loadBranding)
  }
  globalData.appWgtVersion = (globalData.systemInfo as { appWgtVersion?: string } | null)?.appWgtVersion ?? ''

  await arrival
  if (globalData.token) {
    startSessionTimers()
    refreshSession()
    updateManager()
  }
  else if (read('enterpriseId')) {
    refreshTerms()
  }
}

export function onHide() {
  stopSessionTimers()
  stopLocationReminder()
}
