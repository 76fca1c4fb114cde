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

/** Error message if the backend doesn't send one. */
export const unexplained = '请求失败'

/**
 * The request was rejected because the session has expired or the record doesn't exist. Don't show another error,
 * because the sign-in page has opened or the page has closed.
 */
export class SentAway extends Error {}

type Refusal = Pick<ResponseEnvelope, 'success' | 'error_code' | 'msg'>

/**
 * Whether a request was rejected because the session has expired. With "003", the response contains a message for the
 * user.
 */
export const isSignInOver = ({ success, error_code = '' }: Refusal) => success === false && ['001', '003'].includes(error_code)

/** Lets the user sign in again after a request was rejected. Resolves with whether to repeat the request. */
export async function signInAgain({ error_code, msg }: Refusal, token: unknown, page?: Page) {
  if (error_code === '003' && msg && mayEndSignIn(token))
    await toastGlobalError(msg)
  return waitForSignIn(token, page)
}

export const isRecord = (body: unknown): body is ResponseEnvelope<any> => Boolean(body) && typeof body === 'object'

/**
 * Sends a request for the signed-in user. If it fails, it shows the error before it rejects. If the session has
 * expired, requests that load data are repeated after the user has signed in. To send data, the user has to tap again.
 */
export const request = <D = unknown>(path: string, params: object = {}) => ask<D>(path, params, getContext())

/** `page` is the page that has sent the request. When the request is repeated, another page may be open. */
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

/**
 * Sends a request without a token and an enterprise, for pages that don't require sign-in. If the user submits data and
 * there is no response, a warning says that the data may have been stored.
 */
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

/**
 * Shows the error and rejects. If data was sent, the open pages are notified first, because their data may be outdated.
 */
async function refuse(envelope: Refusal, page: Page | undefined, tell: typeof showBackgroundError): Promise<never> {
  if (isSending(page))
    notifyRejection()
  await tell(envelope.msg || unexplained)
  throw envelope
}

/** Warning if there is no response. It is shown in a dialog, because users who miss it would submit the data twice. */
const maybeStored = '网络中断，可能已经提交。请先查看，再决定是否重新提交。'
/**
 * Returns the warning if there is no response. Customers without an ID can't check whether their data was stored, so it
 * tells them to call customer service.
 */
function mayHaveArrived(path: string, { end_user_id }: Params) {
  const ways = [['/customer_complaints/', '投诉'], ['/feedback/customer_add', '报修'], ['_without_login', '反馈']]
  const what = !end_user_id && ways.find(([part]) => path.includes(part))?.[1]
  return what ? `网络中断，${what}可能已经提交，请先联系客服确认，以免重复${what}。` : maybeStored
}

/**
 * Sends a request and returns the body of the response. Closes the loading message, and shows an error if there is no
 * valid response.
 */
async function exchange<D>(path: string, record: Params, page: Page | undefined, offline: string, isNew = isCreating(page)): Promise<ResponseEnvelope<D>> {
  // If data was sent, the backend may have stored it although there is no response, unless the phone is offline.
  // Requests that only load data never need this warning.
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
