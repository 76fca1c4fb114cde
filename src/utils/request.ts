import { send } from '@/host/http'
import type { HttpResponse } from '@/host/http'
import { hideBarLoading } from '@/host/indicator'
import { getNetworkType } from '@/host/network'
import { siteInfo } from '@/siteInfo'
import { IsEditBack, notifyRejection } from '@/state/changes'
import { showBackgroundError, showError, showFormError, toastGlobalError } from '@/state/messages'
import { closePage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import type { Page } from '@/state/pageStack'
import { sender } from '@/state/sender'
import { isCreating, isSending, isUserWaiting } from '@/state/pendingActions'
import { pendingSilentSignIn } from '@/state/session'
import { doLogin, mayEndSignIn, waitForSignIn } from '@/state/signInGuard'
import { toastService } from '@/state/toast'
import type { ResponseEnvelope } from '@/types/common'
import { maskSecrets } from './mask'
import { buildIds, channel, signed } from './signed'
import type { Params } from './signed'

export type { Params, ResponseEnvelope }

/** What is said of a failure that brings no words of its own. */
export const unexplained = '请求失败'

/** Why a request was rejected: another page, for signing in or for a missing record, has opened and says why. Nothing is left to tell. */
export class SentAway extends Error {}

type Refusal = Pick<ResponseEnvelope, 'success' | 'error_code' | 'msg'>

/** Whether an answer was refused because its sign-in has ended; "003" has words for why. */
export const isSignInOver = ({ success, error_code = '' }: Refusal) => success === false && ['001', '003'].includes(error_code)

/** Lets the person sign in again, if they have to. Resolves with whether they have, and still see the page that was refused. */
export async function signInAgain({ error_code, msg }: Refusal, token: unknown, page?: Page) {
  if (error_code === '003' && msg && mayEndSignIn(token))
    await toastGlobalError(msg)
  return waitForSignIn(token, page)
}

export const isRecord = (body: unknown): body is ResponseEnvelope<any> => Boolean(body) && typeof body === 'object'

/**
 * The request under every operation of signed-in staff. Every failure has been told when its promise rejects. A question
 * that is refused because the sign-in has ended is asked once more after the next one; what was being sent is not: it
 * waits for another tap.
 */
export const request = <D = unknown>(path: string, params: object = {}) => ask<D>(path, params, getContext())

/** `page` is where somebody has asked: until it is asked once more, another one may have come to the top. */
async function ask<D>(path: string, params: object, page?: Page, isRepeated = false): Promise<ResponseEnvelope<D>> {
  const { isCustomer, token, enterprise_id } = sender()
  const isQuestion = !isRepeated && !isSending(page)
  const tell = isUserWaiting(page) ? showFormError : showBackgroundError
  const record = signed(params, { token, enterprise_id, ...buildIds(), channel })
  const envelope = await exchange<D>(path, record, page, unexplained)
  const { success, error_code } = envelope
  const isOver = isSignInOver(envelope) && !isCustomer && !sender().isCustomer
  const renewal = isOver && pendingSilentSignIn(token)
  if (renewal) {
    await renewal
    return ask<D>(path, params, page, isRepeated)
  }
  if (isOver && (isQuestion || mayEndSignIn(token))) {
    hideBarLoading()
    const isBack = signInAgain(envelope, token, page)
    if (isQuestion && await isBack)
      return ask<D>(path, params, page, true)
    throw new SentAway(error_code)
  }
  if (error_code === '005') {
    hideBarLoading()
    closePage(page)
    throw new SentAway(error_code)
  }
  if (success === false)
    return refuse(envelope, page, tell)
  console.log('请求参数：', maskSecrets(record))
  console.log('请求接口：', path)
  console.log('请求结果', maskSecrets(envelope))
  return envelope
}

/** The request of the pages that need no sign-in: it carries neither token nor enterprise. Whatever customers send counts as new. */
export async function publicRequest<D = unknown>(path: string, params: object = {}): Promise<ResponseEnvelope<D>> {
  const page = getContext()
  const tell = isUserWaiting(page) ? showFormError : showBackgroundError
  const envelope = await exchange<D>(path, signed(params, { channel }), page, '您似乎断开了网络连接', isSending(page))
  if (envelope.success !== false)
    return envelope
  if (path !== '/device/page_detail' || envelope.error_code !== '001')
    return refuse(envelope, page, tell)
  doLogin()
  throw new SentAway('001')
}

/** Whoever has left `page` while it was sending sees another one, which then looks again. */
async function refuse(envelope: Refusal, page: Page | undefined, tell: typeof showBackgroundError): Promise<never> {
  if (isSending(page))
    notifyRejection()
  await tell(envelope.msg || unexplained)
  throw envelope
}

/** Said until it is acknowledged: whoever missed it would send again, and have everything twice. */
const maybeStored = '网络中断，可能已经提交。请先查看，再决定是否重新提交。'
/** Strangers have nowhere to look. */
function mayHaveArrived(path: string, { end_user_id }: Params) {
  const ways = [['/customer_complaints/', '投诉'], ['/feedback/customer_add', '报修'], ['_without_login', '反馈']]
  const what = !end_user_id && ways.find(([part]) => path.includes(part))?.[1]
  return what ? `网络中断，${what}可能已经提交，请先联系客服确认，以免重复${what}。` : maybeStored
}

/** What both promise requests do alike: every answer takes the page's toast down, and no failure is silent. */
async function exchange<D>(path: string, record: Params, page: Page | undefined, offline: string, isNew = isCreating(page)): Promise<ResponseEnvelope<D>> {
  // What is only asked for changes nothing, and without a network nothing leaves.
  const network = isSending(page) ? getNetworkType().catch(() => 'unknown') : 'none'

  async function fail(text: string, reason: unknown, warns = false): Promise<never> {
    const hasLeft = await network !== 'none'
    if (hasLeft)
      IsEditBack()
    if (hasLeft && warns)
      showError(mayHaveArrived(path, record))
    else
      await toastGlobalError(text)
    throw reason
  }

  let answer: HttpResponse
  try {
    answer = await send({ url: siteInfo.siteRoot + path, data: record })
  }
  catch (failure: any) {
    return fail(offline, failure?.errMsg ?? failure, isNew)
  }
  finally {
    toastService.clear()
  }
  const { status, body, errMsg } = answer
  if (status !== 200)
    return fail(`请求异常，错误代码：${status}`, errMsg)
  return isRecord(body) ? body : fail(unexplained, errMsg)
}
