import { send } from '@/host/http'
import { hideBarLoading } from '@/host/indicator'
import { networkType } from '@/host/network'
import { siteInfo } from '@/siteInfo'
import { IsEditBack, IsRefused } from '@/state/changes'
import { mention, showError, showFormError, toastTrouble } from '@/state/messages'
import { closePage } from '@/state/navigation'
import { getContext } from '@/state/pageStack'
import type { Page } from '@/state/pageStack'
import { sender } from '@/state/sender'
import { isAdding, isAwaited, isSending } from '@/state/running'
import { renewalOf } from '@/state/session'
import { doLogin, mayEndSignIn, signedInAgain } from '@/state/signInGuard'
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
    await new Promise<void>(resolve => toastTrouble(msg, resolve))
  return signedInAgain(token, page)
}

export const isRecord = (body: unknown): body is ResponseEnvelope<any> => Boolean(body) && typeof body === 'object'

/**
 * The request under every operation of signed-in staff. Every failure has been told when its promise rejects. A question
 * that is refused because the sign-in has ended is asked once more after the next one; what was being sent is not: it
 * waits for another tap.
 */
export const request = <D = unknown>(path: string, params: object = {}) => ask<D>(path, params, getContext())

/** `page` is where somebody has asked: until it is asked once more, another one may have come to the top. */
function ask<D>(path: string, params: object, page?: Page, isRepeated = false): Promise<ResponseEnvelope<D>> {
  const { isCustomer, token, enterprise_id } = sender()
  const isQuestion = !isRepeated && !isSending(page)
  const tell = isAwaited(page) ? showFormError : mention
  const record = signed(params, { token, enterprise_id, ...buildIds(), channel })
  return exchange(path, record, unexplained, (envelope, resolve, reject) => {
    const { success, error_code } = envelope
    const isOver = isSignInOver(envelope) && !isCustomer && !sender().isCustomer
    const renewal = isOver && renewalOf(token)
    if (renewal) {
      resolve(renewal.then(() => ask<D>(path, params, page, isRepeated)))
    }
    else if (isOver && (isQuestion || mayEndSignIn(token))) {
      hideBarLoading()
      const isBack = signInAgain(envelope, token, page)
      const sentAway = () => reject(new SentAway(error_code))
      if (isQuestion)
        isBack.then(asksAgain => asksAgain ? resolve(ask<D>(path, params, page, true)) : sentAway())
      else
        sentAway()
    }
    else if (error_code === '005') {
      hideBarLoading()
      closePage(page)
      reject(new SentAway(error_code))
    }
    else if (success === false) {
      refuse(envelope, reject, tell)
    }
    else {
      console.log('请求参数：', maskSecrets(record))
      console.log('请求接口：', path)
      console.log('请求结果', maskSecrets(envelope))
      resolve(envelope)
    }
  })
}

/** The request of the pages that need no sign-in: it carries neither token nor enterprise. Whatever customers send counts as new. */
export function publicRequest<D = unknown>(path: string, params: object = {}): Promise<ResponseEnvelope<D>> {
  const tell = isAwaited(getContext()) ? showFormError : mention
  return exchange(path, signed(params, { channel }), '您似乎断开了网络连接', (envelope, resolve, reject) => {
    if (envelope.success !== false) {
      resolve(envelope)
    }
    else if (path === '/device/page_detail' && envelope.error_code === '001') {
      doLogin()
      reject(new SentAway('001'))
    }
    else {
      refuse(envelope, reject, tell)
    }
  }, isSending(getContext()))
}

function refuse(envelope: Refusal, reject: (reason: unknown) => void, tell: typeof showFormError) {
  if (isSending(getContext()))
    IsRefused()
  tell(envelope.msg || unexplained, () => reject(envelope))
}

type Settle<D> = (envelope: ResponseEnvelope<D>, resolve: (answer: ResponseEnvelope<D> | Promise<ResponseEnvelope<D>>) => void, reject: (reason: unknown) => void) => void

/** Said until it is acknowledged: whoever missed it would send again, and have everything twice. */
const maybeStored = '网络中断，可能已经提交。请先查看，再决定是否重新提交。'
/** Strangers have nowhere to look. */
function mayHaveArrived(path: string, { end_user_id }: Params) {
  const ways = [['/customer_complaints/', '投诉'], ['/feedback/customer_add', '报修'], ['_without_login', '反馈']]
  const what = !end_user_id && ways.find(([part]) => path.includes(part))?.[1]
  return what ? `网络中断，${what}可能已经提交，请先联系客服确认，以免重复${what}。` : maybeStored
}

/** What both promise requests do alike: every answer takes the page's toast down, and no failure is silent. */
function exchange<D>(path: string, record: Params, offline: string, settle: Settle<D>, isNew = isAdding(getContext())) {
  // What is only asked for changes nothing, and without a network nothing leaves.
  const network = isSending(getContext()) ? networkType().catch(() => 'unknown') : 'none'
  return new Promise<ResponseEnvelope<D>>((resolve, reject) => {
    async function failed(text: string, reason: unknown, warns = false) {
      const hasLeft = await network !== 'none'
      if (hasLeft)
        IsEditBack()
      if (!hasLeft || !warns)
        return toastTrouble(text, () => reject(reason))
      showError(mayHaveArrived(path, record))
      reject(reason)
    }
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
      failed(offline, failure?.errMsg ?? failure, isNew)
    })
  })
}
