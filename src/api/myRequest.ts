import { _post_form } from '@/utils/appRequest'
import type { Params, ResponseEnvelope } from '@/utils/request'

export interface Callbacks<D, M = unknown> {
  data?: Params
  success: (answer: ResponseEnvelope<D>, me?: M) => void
  fail?: (failure: unknown, me?: M) => void
  complete?: () => void
  me?: M
}

type SimpleRequest<D, M> = Callbacks<D, M> & { url: string }

/** Sends a request with callbacks instead of a promise. `_post_form` shows errors to the user. */
export function simpleRequest<D = unknown, M = unknown>({ url, data, success, fail, complete, me }: SimpleRequest<D, M>) {
  _post_form<D>(url, data, answer => success(answer, me), (failure) => {
    console.log('>>>>>>>>>>>>>>>>>>>>>>>>>> simpleRequest error start >>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>')
    console.log(failure)
    console.log('<<<<<<<<<<<<<<<<<<<<<<<<<< simpleRequest error end <<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<')
    fail?.(failure, me)
  }, () => complete?.())
}

type Operation = 'find' | 'detail' | 'add' | 'edit' | 'del' | 'log'

/** Creates the standard operations for a kind of record from their paths. */
export function simpleResource(api: Record<Operation, string>) {
  const call = (operation: Operation) => <D, M>(options: Callbacks<D, M>) =>
    simpleRequest({ ...options, url: api[operation] })
  return { find: call('find'), detail: call('detail'), add: call('add'), edit: call('edit'), del: call('del'), log: call('log') }
}
