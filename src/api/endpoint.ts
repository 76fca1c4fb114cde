import { _post_form } from '@/utils/appRequest'
import { publicRequest, request } from '@/utils/request'
import type { Params, ResponseEnvelope } from '@/utils/request'

/** Makes the parameters optional, unless `P` has a required key. */
type Args<P> = {} extends P ? [params?: P] : [params: P]

function on(road: typeof request) {
  return <D = unknown, P extends object = Params>(path: string) =>
    (...[params]: Args<P>) => road<D>(path, params ?? {})
}

/** Like `on`, for operations that return a list. `data` is an empty array if the response contains none. */
function listOn(road: typeof request) {
  return <R, P extends object = Params>(path: string) => async (...[params]: Args<P>) => {
    const answer = await road<R[] | undefined>(path, params ?? {})
    return { ...answer, data: answer.data ?? [] }
  }
}

/** Defines an operation for signed-in users. */
export const post = on(request)
/** Defines an operation for signed-in users that returns a list. */
export const postList = listOn(request)
/** Defines an operation for pages that don't require sign-in. */
export const postPublic = on(publicRequest)
export const postPublicList = listOn(publicRequest)

/**
 * Defines an operation that runs in the background. It never rejects: if it fails, it shows the error, except for
 * `quietPaths`, and resolves with undefined.
 */
export function postForApp<D = unknown, P extends object = Params>(path: string) {
  return (...[params]: Args<P>) =>
    new Promise<ResponseEnvelope<D> | undefined>(resolve => _post_form<D>(path, params, resolve, undefined, () => resolve(undefined)))
}

/** Parameters of list operations. Filters are added to them. */
export interface Page extends Params {
  pageNo?: number
  pageSize?: number
  keyword?: string
}

/** IDs from URLs are strings. */
export interface Id extends Params {
  id: number | string
}
