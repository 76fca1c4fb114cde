import { getCurrentNo } from '@/host/appUpdate'
import { removeTempFile } from '@/host/fileStore'
import { onReconnect } from '@/host/network'
import { canGoBackInBrowser } from '@/host/route'
import { runsInWechat } from '@/host/signIn'
import { getWeCom, loadFont, onStorageChange, systemInfo } from '@/host/system'
import { siteInfo } from '@/siteInfo'
import { waitForPageShow } from '@/state/navigation'
import { getSender, setFirstRoute } from '@/state/sender'
import { getIdentity, globalData } from '@/state/session'
import { invalidateShared, read, remove, write } from '@/host/storage'
import { refreshSession, refreshTerms } from './account'
import { loadBranding } from './branding'
import { deleteUnusedFiles } from './drafts'
import { checkWxSetting, stopLocationReminder } from './position'
import { adoptSignIn, authorLogin } from './signIn'
import { startSessionTimers, stopSessionTimers } from './timers'
import { checkAppUpdate, updateManager } from './updates'

/** Stored values to delete when the app starts. The home page reloads `produce_config`. The other keys are unused. */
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

/** Commercial fonts. They aren't part of the build, each server provides its own copy. */
const fonts = { 'shuzi': '/Trade Gothic LT Bold Condensed No. 20.ttf', 'mine-number': '/Bahnschrift.ttf', 'DINPro': '/DINPro-Bold.ttf' }

export function onLaunch({ path = '' }: { path?: string } = {}) {
  setFirstRoute(path)
  globalData.api_root = siteInfo.siteRoot
  staleKeys.forEach(remove)
  // Forget the previous customer. Keep them if the browser's history has a previous page of the app: then the page was
  // only reloaded, which phone browsers sometimes do on their own.
  if (!canGoBackInBrowser())
    remove('portal_user')
  // WeChat never deletes the mini program's temporary images. After a few hundred photos, the storage would be full and
  // uploads would fail.
  removeTempFile()
  deleteUnusedFiles().catch(reason => console.log('Failed to clean up local files', reason))
  Object.entries(fonts).forEach(([family, file]) => loadFont(family, siteInfo.fontRoot + file))
  globalData.systemInfo = systemInfo()
  // On some phones, WeCom doesn't report its name.
  globalData.environment = globalData.systemInfo.environment ?? (getWeCom() ? 'wxwork' : '')
  // In WeCom, files can only be chosen after a sign-in. Its start pages sign in on their own.
  const canSignInSilently = read('isWechat') || (globalData.environment && !path.includes('WorkLogin'))
  if (canSignInSilently && read('token') && !getSender().isCustomer) {
    if (runsInWechat())
      authorLogin()
    checkWxSetting()
  }
  checkAppUpdate()
  restoreSession()
  // The browser may restore a tab after its session has expired. The user may have signed in again in another window.
  if (globalData.token)
    adoptSignIn()
  onStorageChange('token', (token, previousToken) => {
    // The user has signed out in another window, which also applies to this one.
    if (!token && previousToken === globalData.token) {
      globalData.token = null
      remove('token')
    }
    adoptSignIn()
  })
}

function restoreSession() {
  const enterpriseId = read('enterpriseId')
  // Ignore a token without a stored user and enterprise.
  if (getIdentity() && read('token'))
    globalData.token = read('token')!
  if (enterpriseId)
    globalData.enterprise_id = enterpriseId
}

let isListening = false

export async function onShow() {
  // If the user has signed in again in another window while this one was hidden, use the new session. If the user has
  // signed out in this window, it stays signed out.
  waitForPageShow().then(() => getIdentity() && adoptSignIn())
  // When the app returns to the foreground, it may show another page than before, for example if the user has scanned a
  // QR code. Requests depend on the current page, so wait until it is shown.
  const pageShow = getCurrentPages().length ? waitForPageShow() : undefined
  invalidateShared()
  getCurrentNo(({ versionCode }) => write('localVersion', versionCode))
  restoreSession()
  loadBranding()
  if (!isListening) {
    isListening = true
    uni.$on('connectStatusChange', (status: unknown) => {
      globalData.connectStatus = status
      console.log(status === 1 ? 'Connected' : 'Disconnected')
    })
    onReconnect(loadBranding)
  }
  globalData.appWgtVersion = (globalData.systemInfo as { appWgtVersion?: string } | null)?.appWgtVersion ?? ''

  await pageShow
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
