import { renewByWechat, renewByWeCom } from '@/api/app'
import { wechatCode, wecomCode } from '@/host/signIn'
import { goBack } from '@/state/navigation'
import { tabRoutes } from '@/state/routes'
import { globalData, holdRequests } from '@/state/session'
import { signInRoutes } from '@/state/signInGuard'
import type { SignInAnswer } from '@/types/user'
import { clearStorage, read, write } from '@/utils/storage'
import { refreshSession } from './account'
import { startSessionTimers, stopSessionTimers } from './timers'

interface SessionOptions {
  /** Forget everything that was stored before. */
  clear?: boolean
  isWechat?: boolean
}

/** Turns the answer of any sign-in into the session that the whole app lives on. */
export function writeSession(answer: SignInAnswer, { clear = false, isWechat }: SessionOptions = {}) {
  if (!answer?.wechat_token)
    throw new Error('没有登录凭证')
  const before = read('user')
  if (clear)
    clearStorage()
  else if (before && before.id !== answer.id)
    // The rights, words and filters of somebody else; the way in stays.
    clearStorage(['suiteValue', 'suiteId', 'suiteName', 'isWechat'])
  globalData.token = answer.wechat_token
  globalData.enterprise_id = answer.enterprise_id
  write('token', answer.wechat_token)
  write('enterpriseId', answer.enterprise_id)
  write('user', answer)
  if (isWechat !== undefined)
    write('isWechat', isWechat)
  write('permanent_code', answer.enterprise?.permanent_code)
  refreshSession()
  startSessionTimers()
}

/** How far the page lies from which the sign-in was asked for; 0 for none, or for one that is best built anew. */
function wayBack() {
  const open = getCurrentPages().map(({ route = '' }) => route).reverse()
  const steps = open.findIndex(route => !signInRoutes.test(route))
  return steps > 0 && !tabRoutes.includes(`/${open[steps]}`) ? steps : 0
}

function isSamePerson(answer: SignInAnswer) {
  return read('user')?.id === answer?.id && String(read('enterpriseId')) === String(answer?.enterprise_id)
}

/**
 * Signs in from a sign-in page and leaves it. Who was working when the session ended finds their page as they left it,
 * with all that they had typed; anybody else starts at `target`.
 */
export function enter(answer: SignInAnswer, target: string, options: SessionOptions = {}) {
  const steps = isSamePerson(answer) ? wayBack() : 0
  writeSession(answer, steps ? { ...options, clear: false } : options)
  if (steps)
    goBack(steps)
  else
    uni.reLaunch({ url: target })
}

/** Forgets who was signed in. Unsent drafts stay for them. */
export function endSession() {
  stopSessionTimers()
  globalData.token = null
  globalData.enterprise_id = 0
  clearStorage()
}

/** Signs in anew by the host's code, for a user who signed in through WeChat or WeCom before. */
export const authorLogin = () => holdRequests(renew())

async function renew() {
  const isWeCom = globalData.environment === 'wxwork'
  uni.showLoading({ title: '正在登录', mask: true })
  try {
    const code = isWeCom ? await wecomCode(read('suiteId')) : await wechatCode()
    const answer = await (isWeCom ? renewByWeCom({ code, suite_value: read('suiteValue') }) : renewByWechat({ code }))
    if (answer?.data?.wechat_token)
      writeSession(answer.data, { isWechat: true })
  }
  catch (reason) {
    console.log('未能自动登录', reason)
  }
  uni.hideLoading()
}
