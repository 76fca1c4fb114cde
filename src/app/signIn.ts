import { signInByWechatCode, signInByWeComCode } from '@/api/app'
import { getWechatCode, getWecomCode } from '@/host/signIn'
import { goBack, reLaunch } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import type { Page } from '@/state/pageStack'
import { homeRoute, tabRoutes } from '@/state/routes'
import { clearPageOwners, getPageOwner } from '@/state/sender'
import { getIdentity, globalData, replaceToken, trackSilentSignIn } from '@/state/session'
import { getSignInPages, resolveSignIn } from '@/state/signInGuard'
import type { SignInResponse } from '@/types/user'
import { UserError } from '@/utils/userError'
import { clearStorage, read, readShared, write } from '@/host/storage'
import { withTimeout } from '@/utils/timing'
import { refreshSession } from './account'
import { startSessionTimers, stopSessionTimers } from './timers'

const getResponseIdentity = (response: SignInResponse) => getIdentity(response, response.enterprise_id)

/**
 * Keys of the WeCom suite that the app was opened from. They are kept at sign-out, because they determine the sign-in
 * page.
 */
const suiteKeys = ['suiteValue', 'suiteId', 'suiteName']

interface SessionOptions {
  /** Deletes the stored values of the previous session. Default: only if another user or enterprise signs in. */
  clear?: boolean
  /** Whether `authorLogin` renews the session when the app starts in WeChat. Default: unchanged. */
  isWechat?: boolean
}

/** Stores the session that a sign-in returns, and loads the data of the user. */
export function writeSession(response: SignInResponse, { clear = false, isWechat }: SessionOptions = {}) {
  if (!response?.wechat_token)
    throw new UserError('登录未完成，请重试')
  // The old token stays until it is replaced. Without a token, other windows of the same user would sign out.
  if (clear)
    clearStorage({ except: ['token'] })
  else if (read('user') && getIdentity() !== getResponseIdentity(response))
    // Delete the data of the previous user or enterprise, but not how users sign in on this device.
    clearStorage({ except: [...suiteKeys, 'isWechat', 'token'] })
  globalData.token = response.wechat_token
  globalData.enterprise_id = response.enterprise_id
  // The count may be another user's, and the new one takes a while to load.
  globalData.not_read_msg_count = 0
  write('enterpriseId', response.enterprise_id)
  write('user', response)
  // After the user and enterprise, because other windows read these as soon as the token changes.
  write('token', response.wechat_token)
  if (isWechat !== undefined)
    write('isWechat', isWechat)
  write('permanent_code', response.enterprise?.permanent_code)
  refreshSession()
  startSessionTimers()
}

/**
 * Signs in and closes the sign-in page. If the page below belongs to the same user and isn't a tab page, they return to
 * it with everything they had entered. Otherwise, `target` opens.
 */
function completeSignIn(response: SignInResponse, target: string, options: SessionOptions = {}) {
  const signInPageCount = getSignInPages().length
  const previousPage: Page | undefined = [...getCurrentPages()].reverse()[signInPageCount]
  const canReturn = getPageOwner(previousPage) === getResponseIdentity(response) && !tabRoutes.includes(`/${previousPage?.route}`)
  writeSession(response, canReturn ? { ...options, clear: false } : options)
  if (canReturn)
    return goBack(signInPageCount)
  resolveSignIn(false)
  reLaunch({ url: target })
}

let latestAttempt: unknown

/**
 * Call it when the user starts to sign in. Returns a function that completes the sign-in, unless the user has left the
 * sign-in page or started again in the meantime.
 */
export function startSignIn() {
  const page = getContext()!
  const attempt = latestAttempt = Symbol('sign-in')
  return (...response: Parameters<typeof completeSignIn>) => {
    if (attempt === latestAttempt && getSignInPages().includes(page))
      completeSignIn(...response)
  }
}

/** Uses the session that was started in another window. Ignores it if a different user is signed in here. */
export function adoptSignIn() {
  const token = readShared('token')
  const response = { ...readShared('user'), enterprise_id: readShared('enterpriseId'), wechat_token: token } as SignInResponse
  const newIdentity = getResponseIdentity(response)
  if (!token || token === read('token') || !newIdentity || newIdentity !== (getIdentity() ?? newIdentity))
    return
  if (globalData.token)
    replaceToken(token)
  else if (getSignInPages().length)
    completeSignIn(response, homeRoute)
  else
    writeSession(response)
}

/** Deletes the data of the signed-in user, except their drafts. */
export function endSession() {
  stopSessionTimers()
  globalData.token = null
  globalData.enterprise_id = 0
  clearPageOwners()
  clearStorage({ except: suiteKeys })
}

/** Timeout for signing in, in ms. A response that arrives later is still used. */
export const signInTimeout = 20_000

/**
 * Gets a new token with a code from WeChat or WeCom, without asking the user. The app stays usable in the meantime.
 */
export function authorLogin() {
  return trackSilentSignIn(withTimeout(signInTimeout, renewSession()).catch(reason => console.log('Silent sign-in failed', reason)))
}

async function renewSession() {
  const token = read('token')
  const isWeCom = globalData.environment === 'wxwork'
  const code = isWeCom ? await getWecomCode(read('suiteId')) : await getWechatCode()
  const response = await (isWeCom ? signInByWeComCode({ code, suite_value: read('suiteValue') }) : signInByWechatCode({ code }))
  const user = response?.data
  // Ignore the response if the user has signed out or in again in the meantime, or if the WeChat account is now linked
  // to another user.
  if (user?.wechat_token && token === read('token') && getIdentity() === getResponseIdentity(user))
    replaceToken(user.wechat_token)
}
