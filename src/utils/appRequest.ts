/** Requests with callbacks, mainly for data that the app loads in the background. Most pages use `request.ts`. */

import { send } from '@/host/http'
import type { HttpResponse } from '@/host/http'
import { hideBarLoading, showBarLoading } from '@/host/loadingIndicator'
import { reportError } from '@/host/system'
import { alertGlobalError, showError } from '@/state/messages'
import { currentRoute } from '@/state/pageStack'
import { getSender } from '@/state/sender'
import { getPendingSilentSignIn, globalData } from '@/state/session'
import { canEndSession, doLogin } from '@/state/signInGuard'
import { toastService } from '@/state/toast'
import type { ResponseEnvelope } from '@/types/common'
import { isJSON } from './json'
import { defaultError, isResponseEnvelope, isSessionExpired } from './request'
import { channel, getBuildIds, signParams } from './signParams'
import type { Params } from './signParams'
import { read } from '@/host/storage'

/** Opens the sign-in page, after an alert if there is a message. */
function endSession(token: unknown, msg = '') {
  if (!canEndSession(token))
    return
  if (msg)
    alertGlobalError(msg, () => endSession(token))
  else
    doLogin()
}

/** Paths of the silent sign-in. */
const signInPaths = ['/user/login_by_wechat_code', '/work_chat/login_by_wechat_code']

/**
 * Requests that run in the background, or whose caller handles the error. The functions in this file show no errors for
 * them, except that the session has ended.
 */
export const silentErrorPaths = new Set([
  ...signInPaths,
  '/user/upload_location',
  '/orv_app_version/get_latest_versions',
  '/msg/not_read_msg_count',
  '/user/has_subscribe',
  '/versions/now_push_versions',
  '/user/read_version',
  '/statistics/follow_ranking',
  '/single/mini_single_feedback_data',
  '/enterprise/add_enterprise',
  '/enterprise_config/batch_get_by_module',
  '/region/tree',
  '/upgrade/version_check',
])

type Callback<T = unknown> = (result: T) => void

/**
 * Sends a signed request. Shows errors, except for `silentErrorPaths`, then calls `fail`. If the session has expired,
 * opens the sign-in page and only calls `complete`.
 */
export function _post_form<D = any>(
  path: string,
  params: Params = {},
  success?: Callback<ResponseEnvelope<D>>,
  fail?: Callback,
  complete?: Callback,
) {
  const isSilent = silentErrorPaths.has(path)
  const { isCustomer, enterprise_id, token: senderToken } = getSender()
  const token = senderToken ?? read('token')
  const signedParams = signParams(params, {
    token,
    enterprise_id: Number(params.enterprise_id) ? params.enterprise_id : enterprise_id,
    ...getBuildIds(),
    channel,
    page_url: currentRoute(),
  })
  const needsSignIn = !isCustomer && !signInPaths.includes(path)
  const reportFailure = (showMessage: typeof alertGlobalError, text: string, reason: unknown) =>
    isSilent ? fail?.(reason) : showMessage(text, () => fail?.(reason))

  const handleResponse = (response: HttpResponse) => {
    const { status, body } = response
    if (status !== 200 || !isResponseEnvelope(body))
      return reportFailure(alertGlobalError, '网络请求出错', response)
    if (body.error_code === '001' && needsSignIn)
      return endSession(token)
    if (body.error_code === '003' && needsSignIn)
      return endSession(token, body.msg)
    if (body.success !== false && body.error_code !== '005')
      return success?.(body)
    if (!isSilent)
      toastService.clear()
    reportFailure(showError, body.msg || defaultError, body)
    const errorReport = isSilent ? '' : getErrorReport(body)
    if (errorReport)
      reportError(errorReport)
  }

  showBarLoading()
  send({ url: globalData.api_root + path, data: signedParams }).then((response) => {
    hideBarLoading()
    const silentSignIn = needsSignIn
      && isResponseEnvelope(response.body)
      && isSessionExpired(response.body)
      && getPendingSilentSignIn(token)
    if (silentSignIn)
      return void silentSignIn.then(() => _post_form(path, params, success, fail, complete))
    try {
      handleResponse(response)
    }
    finally {
      complete?.(response)
    }
  }, (error) => {
    hideBarLoading()
    handleConnectionError(path, error, isSilent, fail)
    complete?.(error)
  })
}

/**
 * Returns the text for the platform's error report, or "" if `post_track` disables the report. Errors whose `msg` is
 * JSON text are always reported.
 */
function getErrorReport({ msg, post_track = 3 }: ResponseEnvelope) {
  const text = msg ? JSON.stringify(msg) : ''
  if (typeof msg === 'string' && isJSON(msg))
    return text
  if (post_track === 1)
    return text || '请求发生了错误'
  return post_track === 3 ? `${text && `${text},`}该报错类型无"post_track"参数` : ''
}

function handleConnectionError(path: string, error: unknown, isSilent: boolean, fail?: Callback) {
  setTimeout(postError, 500, path, error)
  if (isSilent) {
    console.error(`请求错误: ${JSON.stringify(error)}`)
    return fail?.(error)
  }
  alertGlobalError('您似乎断开了网络连接', () => fail?.(error))
  reportError(JSON.stringify(error))
}

/**
 * Sends the branding request, which works without sign-in. `success` receives the body of any response, including
 * errors.
 */
export function _post_enterprise(path: string, params: Params = {}, success?: Callback<any>, fail?: Callback, complete?: Callback) {
  send({ url: globalData.api_root + path, data: signParams(params, {}), contentType: 'application/json;charset=UTF-8' })
    .then((response) => {
      hideBarLoading()
      success?.(response.body)
      complete?.(response)
    }, (error) => {
      hideBarLoading()
      handleConnectionError(path, error, silentErrorPaths.has(path), fail)
      complete?.(error)
    })
}

/** Sends an unsigned GET request. Its responses have no `success` field: errors have a `code`. */
export function _get(path: string, params: Params = {}, success?: Callback<any>, fail?: Callback, complete?: Callback) {
  showBarLoading()
  send({ url: `${globalData.api_root}/${path.replace(/^\//, '')}`, method: 'GET', data: params }).then((response) => {
    const { status, body } = response
    hideBarLoading()
    if (status !== 200 || !body || typeof body !== 'object')
      showError('网络请求出错')
    else if ((body as Params).code === 'TOKEN_ERROR')
      doLogin()
    else if ((body as Params).code)
      showError((body as Params).msg, () => fail?.(response))
    else
      success?.(body)
    complete?.(response)
  }, (error) => {
    hideBarLoading()
    showError(error?.errMsg, () => fail?.(error))
    complete?.(error)
  })
}

/** Reports a connection error to the backend. If that fails too, it is only logged. */
export function postError(path: string, error: unknown) {
  send({
    url: `${globalData.api_root}/exception/log`,
    data: { url: path, params: `${JSON.stringify(globalData.systemInfo)}|ERROR: ${JSON.stringify(error)}` },
    contentType: 'application/json;charset=UTF-8',
  }).catch(() => console.error(`Failed to report the error: ${path}`))
}
