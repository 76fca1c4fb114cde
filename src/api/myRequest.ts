import { _post_form } from '@/utils/appRequest'
import type { Params, ResponseEnvelope } from '@/utils/request'

export interface RequestOptions<D, M = unknown> {
  data?: Params
  success: (response: ResponseEnvelope<D>, context?: M) => void
  fail?: (failure: unknown, context?: M) => void
  complete?: () => void
  /** Passed to `success` and `fail` as the second argument. */
  me?: M
}

type SimpleRequest<D, M> = RequestOptions<D, M> & { url: string }

/** Sends a request with callbacks instead of a promise. The user sees errors, except for `silentErrorPaths`. */
export function simpleRequest<D = unknown, M = unknown>({ url, data, success, fail, complete, me: context }: SimpleRequest<D, M>) {
  _post_form<D>(url, data, response => success(response, context), (failure) => {
    console.log('>>>>>>>>>>>>>>>>>>>>>>>>>> simpleRequest error start >>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>')
    console.log(failure)
    console.log('<<<<<<<<<<<<<<<<<<<<<<<<<< simpleRequest error end <<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<')
    fail?.(failure, context)
  }, () => complete?.())
}

type Operation = 'find' | 'detail' | 'add' | 'edit' | 'del' | 'log'

/** Creates the standard operations for a kind of record from their paths. */
export function simpleResource(api: Record<Operation, string>) {
  const createOperation = (operation: Operation) => <D, M>(options: RequestOptions<D, M>) =>
    simpleRequest({ ...options, url: api[operation] })
  return {
    find: createOperation('find'),
    detail: createOperation('detail'),
    add: createOperation('add'),
    edit: createOperation('edit'),
    del: createOperation('del'),
    log: createOperation('log'),
  }
}
