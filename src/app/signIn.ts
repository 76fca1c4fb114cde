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

/** From which of WeCom's suites the app was opened: its sign-in page stays the one for whoever comes next. */
const suite = ['suiteValue', 'suiteId', 'suiteName']

interface SessionOptions {
  /** Forget everything that was stored before. */
  clear?: boolean
  isWechat?: boolean
}

/** Turns the answer of any sign-in into the session that the whole app lives on. */
export function writeSession(answer: SignInAnswer, { clear = false, isWechat }: SessionOptions = {}) {
  if (!answer?.wechat_token)
    throw new Explained('登录未完成，请重试')
  // The stored token waits for the new one: without it, this person's other windows would take themselves for signed out.
  if (clear)
    clearStorage(['token'])
  else if (read('user') && identity() !== identityOf(answer))
    // The rights, words and filters of somebody else, or of another enterprise; the way in stays.
    clearStorage([...suite, 'isWechat', 'token'])
  globalData.token = answer.wechat_token
  globalData.enterprise_id = answer.enterprise_id
  // The next count comes late, and this may be somebody else's.
  globalData.not_read_msg_count = 0
  write('enterpriseId', answer.enterprise_id)
  write('user', answer)
  // The last of the three: other windows of the browser look for the rest when they hear of it.
  write('token', answer.wechat_token)
  if (isWechat !== undefined)
    write('isWechat', isWechat)
  write('permanent_code', answer.enterprise?.permanent_code)
  refreshSession()
  startSessionTimers()
}

/**
 * Signs in from a sign-in page and leaves it. Who was working when the session ended finds their page as they left it,
 * with all that they had typed; anybody else starts at `target`.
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

/** One sign-in at a time: each try gets its own way to `enter`, which the next try closes, and leaving its page as well. */
export function startSignIn() {
  const page = getContext()!
  const own = latest = Symbol('sign-in')
  return (...answer: Parameters<typeof enter>) => {
    if (own === latest && signInPages().includes(page))
      enter(...answer)
  }
}

/** Goes on with what was signed in in another window: this one's person once more, or anybody where nobody is known yet. */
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

/** Forgets who was signed in. Unsent drafts stay for them. */
export function endSession() {
  stopSessionTimers()
  globalData.token = null
  globalData.enterprise_id = 0
  clearPageOwners()
  clearStorage(suite)
}

/** Milliseconds after which nobody waits for a sign-in any more; a late one still counts where its page is open. */
export const patience = 20_000

/** Signs in anew by the host's code, for a user who signed in through WeChat or WeCom before. They work on meanwhile. */
export const authorLogin = () => trackSilentSignIn(within(patience, renew()).catch(reason => console.log('Silent sign-in failed', reason)))

async function renew() {
  const token = read('token')
  const isWeCom = globalData.environment === 'wxwork'
  const code = isWeCom ? await getWecomCode(read('suiteId')) : await getWechatCode()
  const answer = await (isWeCom ? renewByWeCom({ code, suite_value: read('suiteValue') }) : renewByWechat({ code }))
  const person = answer?.data
  // Whoever has signed out or in meanwhile, or whose WeChat account is somebody else's by now, is left alone.
  if (person?.wechat_token && token === read('token') && identity() === identityOf(person))
    replaceToken(person.wechat_token)
}
