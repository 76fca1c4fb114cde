import { md5 } from 'js-md5'
import { toRaw } from 'vue'
import { send } from '@/host/http'
import type { HttpAnswer } from '@/host/http'
import { hideBarLoading, showBarLoading } from '@/host/indicator'
import { reportError } from '@/host/system'
import { siteInfo } from '@/siteInfo'
import { alertTrouble, showError, showFormError, toastTrouble } from '@/state/messages'
import { closePage } from '@/state/navigation'
import { currentRoute, getContext } from '@/state/pageStack'
import type { Page } from '@/state/pageStack'
import { sender } from '@/state/sender'
import { isSending } from '@/state/running'
import { globalData, signingIn } from '@/state/session'
import { doLogin, signedInAgain } from '@/state/signInGuard'
import { toastService } from '@/state/toast'
import type { ResponseEnvelope } from '@/types/common'
import { maskSecrets } from './mask'
import { read } from './storage'
import { isJSON } from './json'

export type { ResponseEnvelope }
export type Params = Record<string, any>

const channel = 10

/** What is said of a failure that brings no words of its own. */
const unexplained = '请求失败'

/** Why a request was rejected: another page, for signing in or for a missing record, has opened and says why. Nothing is left to tell. */
export class SentAway extends Error {}

/**
 * Writes the signed fields into the caller's own object, which the backend's callers rely on.
 * The raw object is taken, so that no watcher of a reactive one sees them come.
 */
export function signed(params: object, fields: Params): Params {
  const raw = toRaw(params)
  const timestamp = Math.floor(Date.now() / 1000)
  return Object.assign(Object.isFrozen(raw) ? { ...raw } : raw, fields, { timestamp, sign: md5(timestamp + siteInfo.requestSalt) })
}

/** The ids of a build that belongs to one brand enterprise or one agent. */
function buildIds() {
  return {
    ...(siteInfo.brandEnterpriseId && { brand_enterprise_id: siteInfo.brandEnterpriseId }),
    ...(siteInfo.agentId && { agent_id: siteInfo.agentId }),
  }
}

/**
 * Whether an answer may end the sign-in: not when the token it refuses was replaced meanwhile,
 * and never while a customer is looking.
 */
const mayEndSignIn = (token: unknown) => !sender().isCustomer && (!globalData.token || token === globalData.token)

function endSignIn(token: unknown, msg = '') {
  if (!mayEndSignIn(token))
    return
  if (msg)
    showError(msg, () => endSignIn(token))
  else
    doLogin()
}

type Refusal = Pick<ResponseEnvelope, 'success' | 'error_code' | 'msg'>

/** Whether an answer was refused because its sign-in has ended; "003" has words for why. */
export const isSignInOver = ({ success, error_code = '' }: Refusal) => success === false && ['001', '003'].includes(error_code)

/** Lets the person sign in again, if they have to. Resolves with whether they have, and still see the page that was refused. */
export async function signInAgain({ error_code, msg }: Refusal, token: unknown, page?: Page) {
  if (error_code === '003' && mayEndSignIn(token))
    await showFormError(msg)
  return signedInAgain(token, page)
}

const isRecord = (body: unknown): body is ResponseEnvelope<any> => Boolean(body) && typeof body === 'object'

/**
 * The request under every operation of signed-in staff. Every failure has been told when its promise rejects. A question
 * that is refused because the sign-in has ended is asked once more after the next one; what was being sent is not: it
 * waits for another tap.
 */
export function request<D = unknown>(path: string, params: object = {}, isRepeated = false): Promise<ResponseEnvelope<D>> {
  const { isCustomer, token, enterprise_id } = sender()
  if (signingIn && !isCustomer)
    return signingIn.then(() => request<D>(path, params, isRepeated))
  const page = getContext()
  const isQuestion = !isRepeated && !isSending(page)
  const record = signed(params, { token, enterprise_id, ...buildIds(), channel })
  return exchange(path, record, unexplained, (envelope, resolve, reject) => {
    const { success, error_code, msg } = envelope
    const isOver = isSignInOver(envelope) && !isCustomer && !sender().isCustomer
    if (isOver && (isQuestion || mayEndSignIn(token))) {
      hideBarLoading()
      const isBack = signInAgain(envelope, token, page)
      const sentAway = () => reject(new SentAway(error_code))
      if (isQuestion)
        isBack.then(asksAgain => asksAgain ? resolve(request<D>(path, params, true)) : sentAway())
      else
        sentAway()
    }
    else if (error_code === '005') {
      hideBarLoading()
      closePage(page)
      reject(new SentAway(error_code))
    }
    else if (success === false) {
      showFormError(msg || unexplained, () => reject(envelope))
    }
    else {
      console.log('请求参数：', maskSecrets(record))
      console.log('请求接口：', path)
      console.log('请求结果', maskSecrets(envelope))
      resolve(envelope)
    }
  })
}

/** The request of the pages that need no sign-in: it carries neither token nor enterprise. */
export function publicRequest<D = unknown>(path: string, params: object = {}): Promise<ResponseEnvelope<D>> {
  return exchange(path, signed(params, { channel }), '您似乎断开了网络连接', (envelope, resolve, reject) => {
    if (envelope.success !== false) {
      resolve(envelope)
    }
    else if (path === '/device/page_detail' && envelope.error_code === '001') {
      doLogin()
      reject(new SentAway('001'))
    }
    else {
      showFormError(envelope.msg || unexplained, () => reject(envelope))
    }
  })
}

type Settle<D> = (envelope: ResponseEnvelope<D>, resolve: (answer: ResponseEnvelope<D> | Promise<ResponseEnvelope<D>>) => void, reject: (reason: unknown) => void) => void

/** What both promise requests do alike: every answer takes the page's toast down, and no failure is silent. */
function exchange<D>(path: string, record: Params, offline: string, settle: Settle<D>) {
  return new Promise<ResponseEnvelope<D>>((resolve, reject) => {
    const failed = (text: string, reason: unknown) => toastTrouble(text, () => reject(reason))
    send({ url: siteInfo.siteRoot + path, data: record }).then(({ status, body, errMsg }) => {
      toastService.clear()
      if (status !== 200)
        failed(`请求异常，错误代码：${status}`, errMsg)
      else if (!isRecord(body))
        failed(unexplained, errMsg)
      else
        settle(body, resolve, reject)
    }, (failure) => {
      toastService.clear()
      failed(offline, failure?.errMsg ?? failure)
    })
  })
}

/** Background paths whose failures never disturb the user. */
const quietPaths = new Set([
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

/** The requests for which all others wait. */
const signInPaths = ['/user/login_by_wechat_code', '/work_chat/login_by_wechat_code']

/** The callback-style request of the app's own services. Sign-in and not-found answers call neither `success` nor `fail`. */
export function _post_form<D = any>(path: string, params: Params = {}, success?: Callback<ResponseEnvelope<D>>, fail?: Callback, complete?: Callback) {
  const { isCustomer, enterprise_id, ...own } = sender()
  if (signingIn && !isCustomer && !signInPaths.includes(path))
    return void signingIn.then(() => _post_form(path, params, success, fail, complete))
  const page = getContext()
  const token = own.token ?? read('token')
  const record = signed(params, {
    token,
    enterprise_id: Number(params.enterprise_id) ? params.enterprise_id : enterprise_id,
    ...buildIds(),
    channel,
    page_url: currentRoute(),
  })
  const quiet = quietPaths.has(path)
  const failed = (tell: typeof alertTrouble, text: string, reason: unknown) => quiet ? fail?.(reason) : tell(text, () => fail?.(reason))

  const answered = (answer: HttpAnswer) => {
    const { status, body } = answer
    if (status !== 200 || !isRecord(body))
      return failed(alertTrouble, '网络请求出错', answer)
    if (body.error_code === '001' && !isCustomer)
      return endSignIn(token)
    if (body.error_code === '003' && !isCustomer)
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

/** What the platform's error report is told of a refused call; nothing for the refusals that are everyday business. */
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
  alertTrouble('您似乎断开了网络连接', () => fail?.(failure))
  reportError(JSON.stringify(failure))
}

/** The branding request at start, before anybody is known: `success` gets the body as it came. */
export function _post_enterprise(path: string, params: Params = {}, success?: Callback<any>, fail?: Callback, complete?: Callback) {
  send({ url: globalData.api_root + path, data: signed(params, {}), contentType: 'application/json;charset=UTF-8' }).then((answer) => {
    hideBarLoading()
    success?.(answer.body)
    complete?.(answer)
  }, (failure) => {
    hideBarLoading()
    offline(path, failure, false, fail)
    complete?.(failure)
  })
}

/** An unsigned GET, whose answers carry `code` and `msg` in place of the envelope. */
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

/** Tells the backend of a broken connection, when it can be reached again; nobody waits for the answer. */
export function postError(path: string, failure: unknown) {
  send({
    url: `${globalData.api_root}/exception/log`,
    data: { url: path, params: `${JSON.stringify(globalData.systemInfo)}|ERROR: ${JSON.stringify(failure)}` },
    contentType: 'application/json;charset=UTF-8',
  }).catch(() => console.error(`未能上报：${path}`))
}
