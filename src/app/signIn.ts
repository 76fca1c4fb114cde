import { renewByWechat, renewByWeCom } from '@/api/app'
import { getWechatCode, getWecomCode } from '@/host/signIn'
import { goBack } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import type { Page } from '@/state/pageStack'
import { homeRoute, tabRoutes } from '@/state/routes'
import { clearPageOwners, pageOwner } from '@/state/sender'
import { globalData, identity, replaceToken, trackSilentSignIn } from '@/state/session'
import { resolveSignIn, signInPages } from '@/state/signInGuard'
import type { SignInAnswer } from '@/types/user'
import { Explained } from '@/utils/explained'
import { clearStorage, read, readShared, write } from '@/host/storage'
import { within } from '@/utils/timing'
import { refreshSession } from './account'
import { startSessionTimers, stopSessionTimers } from './timers'

const identityOf = (answer: SignInAnswer) => identity(answer, answer.enterprise_id)

/**
 * Keys of the WeCom suite that the app was opened from. They are kept at sign-out, because they determine the sign-in
 * page.
 */
const suite = ['suiteValue', 'suiteId', 'suiteName']

interface SessionOptions {
  /** Deletes all stored values of the previous session. */
  clear?: boolean
  isWechat?: boolean
}

/** Stores the session that a sign-in returns, and loads the data of the user. Every kind of sign-in calls it. */
export function writeSession(answer: SignInAnswer, { clear = false, isWechat }: SessionOptions = {}) {
  if (!answer?.wechat_token)
    throw new Explained('登录未完成，请重试')
  // The old token stays until it is replaced. Without a token, other windows of the same user would sign out.
  if (clear)
    clearStorage(['token'])
  else if (read('user') && identity() !== identityOf(answer))
    // Deletes the data of another user or enterprise. The other keys describe how the user signs in.
    clearStorage([...suite, 'isWechat', 'token'])
  globalData.token = answer.wechat_token
  globalData.enterprise_id = answer.enterprise_id
  // The count may be another user's, and the new one takes a while to load.
  globalData.not_read_msg_count = 0
  write('enterpriseId', answer.enterprise_id)
  write('user', answer)
  // The token comes last, because other windows read the other values as soon as it changes.
  write('token', answer.wechat_token)
  if (isWechat !== undefined)
    write('isWechat', isWechat)
  write('permanent_code', answer.enterprise?.permanent_code)
  refreshSession()
  startSessionTimers()
}

/**
 * Signs in and closes the sign-in page. If the session of the same user had expired, they return to their page with
 * everything they had entered. Otherwise, `target` opens.
 */
function enter(answer: SignInAnswer, target: string, options: SessionOptions = {}) {
  const steps = signInPages().length
  const page: Page | undefined = [...getCurrentPages()].reverse()[steps]
  const isBack = pageOwner(page) === identityOf(answer) && !tabRoutes.includes(`/${page?.route}`)
  writeSession(answer, isBack ? { ...options, clear: false } : options)
  if (isBack)
    return goBack(steps)
  resolveSignIn(false)
  uni.reLaunch({ url: target })
}

let latest: unknown

/**
 * Call it when the user starts to sign in. Returns a function that completes the sign-in. It does nothing if the user
 * has left the sign-in page or started again in the meantime.
 */
export function startSignIn() {
  const page = getContext()!
  const own = latest = Symbol('sign-in')
  return (...answer: Parameters<typeof enter>) => {
    if (own === latest && signInPages().includes(page))
      enter(...answer)
  }
}

/** Uses the session that was started in another window. Ignores it if a different user is signed in here. */
export function followSignIn() {
  const token = readShared('token')
  const answer = { ...readShared('user'), enterprise_id: readShared('enterpriseId'), wechat_token: token } as SignInAnswer
  const person = identityOf(answer)
  if (!token || token === read('token') || !person || person !== (identity() ?? person))
    return
  if (globalData.token)
    replaceToken(token)
  else if (signInPages().length)
    enter(answer, homeRoute)
  else
    writeSession(answer)
}

/** Deletes the data of the signed-in user, except their drafts. */
export function endSession() {
  stopSessionTimers()
  globalData.token = null
  globalData.enterprise_id = 0
  clearPageOwners()
  clearStorage(suite)
}

/** Timeout for signing in, in ms. A response that arrives later is still used if the sign-in page is open. */
export const patience = 20_000

/**
 * Gets a new token without asking the user, if they have signed in with WeChat or WeCom before. The app stays usable in
 * the meantime.
 */
export const authorLogin = () => trackSilentSignIn(within(patience, renew()).catch(reason => console.log('Silent sign-in failed', reason)))

async function renew() {
  const token = read('token')
  const isWeCom = globalData.environment === 'wxwork'
  const code = isWeCom ? await getWecomCode(read('suiteId')) : await getWechatCode()
  const answer = await (isWeCom ? renewByWeCom({ code, suite_value: read('suiteValue') }) : renewByWechat({ code }))
  const person = answer?.data
  // Ignore the response if the user has signed out or in again in the meantime, or if the WeChat account is now linked
  // to another user.
  if (person?.wechat_token && token === read('token') && identity() === identityOf(person))
    replaceToken(person.wechat_token)
}
