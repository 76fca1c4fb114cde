import { send } from '@/host/http'
import type { HttpResponse } from '@/host/http'
import { hideBarLoading } from '@/host/loadingIndicator'
import { getNetworkType } from '@/host/network'
import { siteInfo } from '@/siteInfo'
import { IsEditBack, notifyRejection } from '@/state/changes'
import { showBackgroundError, showError, showFormError, toastGlobalError } from '@/state/messages'
import { closePage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import type { Page } from '@/state/pageStack'
import { tabRoutes } from '@/state/routes'
import { getSender } from '@/state/sender'
import { isCreating, isSending, isUserWaiting } from '@/state/pendingActions'
import { getIdentity, getPendingSilentSignIn } from '@/state/session'
import { canEndSession, doLogin, waitForSignIn } from '@/state/signInGuard'
import { toastService } from '@/state/toast'
import type { ResponseEnvelope } from '@/types/common'
import { maskSecrets } from './mask'
import { channel, getBuildIds, signParams } from './signParams'
import type { Params } from './signParams'

export type { Params, ResponseEnvelope }

/** Error message if the backend doesn't send one. */
export const defaultError = '请求失败'

/**
 * Thrown if the session has expired or the record doesn't exist. The request opens the sign-in page or closes the page
 * itself, so don't show another error. Also thrown if the user has signed out before the response arrives.
 */
export class RedirectedError extends Error {}

type Rejection = Pick<ResponseEnvelope, 'success' | 'error_code' | 'msg'>

/** Whether a request was rejected because the session has expired. With "003", `msg` has to be shown to the user. */
export const isSessionExpired = ({ success, error_code = '' }: Rejection) => success === false && ['001', '003'].includes(error_code)

/** Lets the user sign in again after a request was rejected. Resolves with whether to repeat the request. */
export async function requestSignIn({ error_code, msg }: Rejection, token: unknown, page?: Page) {
  if (error_code === '003' && msg && canEndSession(token))
    await toastGlobalError(msg)
  return waitForSignIn(token, page)
}

/** Whether a response is from the backend. Proxies may also send JSON, for example `{ code: 403 }` with status 200. */
export function isResponseEnvelope(body: unknown): body is ResponseEnvelope<any> {
  return typeof body === 'object' && body !== null && ('success' in body || !('code' in body))
}

/**
 * Sends a request with the token of the signed-in user. On customer pages, sends it without a token. If it fails, shows
 * the error and then rejects. If the session has expired, requests that load data are repeated after the user has
 * signed in. Submissions aren't repeated: the user has to submit again.
 */
export const request = <D = unknown>(path: string, params: object = {}) => sendForPage<D>(path, params, getContext())

/** `page` is the page that has sent the request. When the request is repeated, another page may be open. */
async function sendForPage<D>(path: string, params: object, page?: Page, isRepeated = false): Promise<ResponseEnvelope<D>> {
  const { isCustomer, token, enterprise_id } = getSender()
  const canRepeat = !isRepeated && !isSending(page)
  const showMessage = isUserWaiting(page) ? showFormError : showBackgroundError
  const signedParams = signParams(params, { token, enterprise_id, ...getBuildIds(), channel })
  const identity = getIdentity()
  const result = await sendAndCheck<D>(path, signedParams, page, defaultError)
  // Otherwise, the action would continue for the next user of this phone.
  if (identity && identity !== getIdentity())
    throw new RedirectedError()
  const { success, error_code } = result
  const isExpired = isSessionExpired(result) && !isCustomer && !getSender().isCustomer
  const silentSignIn = isExpired && getPendingSilentSignIn(token)
  if (silentSignIn) {
    await silentSignIn
    return sendForPage<D>(path, params, page, isRepeated)
  }
  if (isExpired && (canRepeat || canEndSession(token))) {
    hideBarLoading()
    const hasSignedIn = requestSignIn(result, token, page)
    if (canRepeat && await hasSignedIn)
      return sendForPage<D>(path, params, page, true)
    throw new RedirectedError(error_code)
  }
  // Tab pages have no record that could be missing. `page` is undefined if the app has started with this request.
  if (error_code === '005' && !tabRoutes.includes(`/${(page ?? getContext())?.route}`)) {
    hideBarLoading()
    closePage(page)
    throw new RedirectedError(error_code)
  }
  if (success === false || error_code === '005')
    return showRejection(result, page, showMessage)
  console.log('请求参数：', maskSecrets(signedParams))
  console.log('请求接口：', path)
  console.log('请求结果', maskSecrets(result))
  return result
}

/**
 * Sends a request without a token and an enterprise, for pages that don't require sign-in. If the connection is lost
 * while data is sent, warns that the data may have been stored. `request` only warns about new records.
 */
export async function publicRequest<D = unknown>(path: string, params: object = {}): Promise<ResponseEnvelope<D>> {
  const page = getContext()
  const showMessage = isUserWaiting(page) ? showFormError : showBackgroundError
  const result = await sendAndCheck<D>(path, signParams(params, { channel }), page, '您似乎断开了网络连接', isSending(page))
  if (result.success !== false)
    return result
  // A staff page sends `/device/page_detail` with the user's token as a parameter. The token may have expired.
  if (path !== '/device/page_detail' || result.error_code !== '001')
    return showRejection(result, page, showMessage)
  doLogin()
  throw new RedirectedError('001')
}

/**
 * Shows the error and rejects. If data was sent, the open pages are notified first, because their data may be outdated.
 */
async function showRejection(result: Rejection, page: Page | undefined, showMessage: typeof showBackgroundError): Promise<never> {
  if (isSending(page))
    notifyRejection()
  await showMessage(result.msg || defaultError)
  throw result
}

/**
 * Warning if there is no response. It is shown in a dialog, because users who miss it would submit the data twice. It
 * mentions customer service because some customers can't look up what they have submitted.
 */
export const mayBeStoredWarning = '没有收到服务器的回复，可能已经提交。请先查看或联系客服确认，再决定是否重新提交。'

/**
 * Sends a request and returns the body of the response. Closes the loading message, and shows an error if there is no
 * valid response.
 */
async function sendAndCheck<D>(
  path: string,
  signedParams: Params,
  page: Page | undefined,
  offlineMessage: string,
  mayDuplicate = isCreating(page),
): Promise<ResponseEnvelope<D>> {
  // If data is sent while the phone is online, the backend may store it even if there is no response.
  const isSentOnline = isSending(page) && getNetworkType().then(type => type !== 'none', () => true)

  async function fail(text: string, reason: unknown, showsWarning = false): Promise<never> {
    const mayBeStored = await isSentOnline
    if (mayBeStored)
      IsEditBack()
    if (mayBeStored && showsWarning)
      showError(mayBeStoredWarning)
    else
      await toastGlobalError(text)
    throw reason
  }

  let response: HttpResponse
  try {
    response = await send({ url: siteInfo.siteRoot + path, data: signedParams })
  }
  catch (error: any) {
    return fail(offlineMessage, error?.errMsg ?? error, mayDuplicate)
  }
  finally {
    toastService.clear()
  }
  const { status, body, errMsg } = response
  // With 502 and 504, a proxy has received no response from the backend.
  if (status !== 200)
    return fail(`请求异常，错误代码：${status}`, errMsg, mayDuplicate && [502, 504].includes(status))
  return isResponseEnvelope(body) ? body : fail(defaultError, errMsg, mayDuplicate)
}
