import { send } from '@/host/http'
import type { HttpResponse } from '@/host/http'
import { hideBarLoading, showBarLoading } from '@/host/indicator'
import { reportError } from '@/host/system'
import { alertGlobalError, showError } from '@/state/messages'
import { closePage } from '@/state/navigation'
import { currentRoute, getContext } from '@/state/pageStack'
import { sender } from '@/state/sender'
import { globalData, pendingSilentSignIn } from '@/state/session'
import { doLogin, mayEndSignIn } from '@/state/signInGuard'
import { toastService } from '@/state/toast'
import type { ResponseEnvelope } from '@/types/common'
import { isJSON } from './json'
import { isRecord, isSignInOver, unexplained } from './request'
import { buildIds, channel, signed } from './signed'
import type { Params } from './signed'
import { read } from '@/host/storage'

/** Requests with callbacks, for services that run in the background and don't belong to a page. */

function endSignIn(token: unknown, msg = '') {
  if (!mayEndSignIn(token))
    return
  if (msg)
    alertGlobalError(msg, () => endSignIn(token))
  else
    doLogin()
}

/** Paths of the silent sign-in. */
const signInPaths = ['/user/login_by_wechat_code', '/work_chat/login_by_wechat_code']

/**
 * Requests whose errors aren't shown to the user, because they run in the background or the caller handles the error.
 */
export const quietPaths = new Set([
  ...signInPaths,
  '/user/upload_location',
  '/msg/not_read_msg_count',
  '/user/has_subscribe',
  '/versions/now_push_versions',
  '/user/read_version',
  '/statistics/follow_ranking',
  '/single/mini_single_feedback_data',
  '/enterprise/add_enterprise',
  '/enterprise_config/batch_get_by_module',
])

type Callback<T = unknown> = (result: T) => void

/**
 * Sends a signed request. Shows errors itself, then calls `fail`. If the session has expired or the record doesn't
 * exist, it opens the sign-in page or closes the page, and only calls `complete`.
 */
export function _post_form<D = any>(path: string, params: Params = {}, success?: Callback<ResponseEnvelope<D>>, fail?: Callback, complete?: Callback) {
  const quiet = quietPaths.has(path)
  const { isCustomer, enterprise_id, ...own } = sender()
  const page = getContext()
  const token = own.token ?? read('token')
  const record = signed(params, {
    token,
    enterprise_id: Number(params.enterprise_id) ? params.enterprise_id : enterprise_id,
    ...buildIds(),
    channel,
    page_url: currentRoute(),
  })
  const needsSignIn = !isCustomer && !signInPaths.includes(path)
  const failed = (tell: typeof alertGlobalError, text: string, reason: unknown) => quiet ? fail?.(reason) : tell(text, () => fail?.(reason))

  const answered = (answer: HttpResponse) => {
    const { status, body } = answer
    if (status !== 200 || !isRecord(body))
      return failed(alertGlobalError, '网络请求出错', answer)
    if (body.error_code === '001' && needsSignIn)
      return endSignIn(token)
    if (body.error_code === '003' && needsSignIn)
      return endSignIn(token, body.msg)
    if (body.error_code === '005')
      return closePage(page)
    if (body.success !== false)
      return success?.(body)
    if (!quiet)
      toastService.clear()
    failed(showError, body.msg || unexplained, body)
    const report = quiet ? '' : reportOf(body)
    if (report)
      reportError(report)
  }

  showBarLoading()
  send({ url: globalData.api_root + path, data: record }).then((answer) => {
    hideBarLoading()
    const renewal = needsSignIn && isRecord(answer.body) && isSignInOver(answer.body) && pendingSilentSignIn(token)
    if (renewal)
      return void renewal.then(() => _post_form(path, params, success, fail, complete))
    try {
      answered(answer)
    }
    finally {
      complete?.(answer)
    }
  }, (failure) => {
    hideBarLoading()
    offline(path, failure, quiet, fail)
    complete?.(failure)
  })
}

/** Returns the text for the platform's error report, or "" if the backend doesn't want this error to be reported. */
function reportOf({ msg, post_track = 3 }: ResponseEnvelope) {
  const text = msg ? JSON.stringify(msg) : ''
  if (typeof msg === 'string' && isJSON(msg))
    return text
  if (post_track === 1)
    return text || '请求发生了错误'
  return post_track === 3 ? `${text && `${text},`}该报错类型无"post_track"参数` : ''
}

function offline(path: string, failure: unknown, quiet: boolean, fail?: Callback) {
  setTimeout(postError, 500, path, failure)
  if (quiet) {
    console.error(`请求错误: ${JSON.stringify(failure)}`)
    return fail?.(failure)
  }
  alertGlobalError('您似乎断开了网络连接', () => fail?.(failure))
  reportError(JSON.stringify(failure))
}

/**
 * Sends the branding request, which works without sign-in. `success` receives the body of any response, including
 * errors.
 */
export function _post_enterprise(path: string, params: Params = {}, success?: Callback<any>, fail?: Callback, complete?: Callback) {
  send({ url: globalData.api_root + path, data: signed(params, {}), contentType: 'application/json;charset=UTF-8' }).then((answer) => {
    hideBarLoading()
    success?.(answer.body)
    complete?.(answer)
  }, (failure) => {
    hideBarLoading()
    offline(path, failure, quietPaths.has(path), fail)
    complete?.(failure)
  })
}

/** Sends an unsigned GET request. Its responses have no `success` field: errors have a `code`. */
export function _get(path: string, params: Params = {}, success?: Callback<any>, fail?: Callback, complete?: Callback) {
  showBarLoading()
  send({ url: `${globalData.api_root}/${path.replace(/^\//, '')}`, method: 'GET', data: params }).then((answer) => {
    const { status, body } = answer
    hideBarLoading()
    if (status !== 200 || !isRecord(body))
      showError('网络请求出错')
    else if ((body as Params).code === 'TOKEN_ERROR')
      doLogin()
    else if ((body as Params).code)
      showError(body.msg, () => fail?.(answer))
    else
      success?.(body)
    complete?.(answer)
  }, (failure) => {
    hideBarLoading()
    showError(failure?.errMsg, () => fail?.(failure))
    complete?.(failure)
  })
}

/** Reports a connection error to the backend. If that fails too, it is only logged. */
export function postError(path: string, failure: unknown) {
  send({
    url: `${globalData.api_root}/exception/log`,
    data: { url: path, params: `${JSON.stringify(globalData.systemInfo)}|ERROR: ${JSON.stringify(failure)}` },
    contentType: 'application/json;charset=UTF-8',
  }).catch(() => console.error(`Failed to report the error: ${path}`))
}
