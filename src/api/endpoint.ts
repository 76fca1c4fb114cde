import { _post_form } from '@/utils/appRequest'
import { publicRequest, request } from '@/utils/request'
import type { Params, ResponseEnvelope } from '@/utils/request'

/** Makes the parameters optional, unless `P` has a required key. */
type OptionalParams<P> = {} extends P ? [params?: P] : [params: P]

function defineOperation(send: typeof request) {
  return <D = unknown, P extends object = Params>(path: string) =>
    (...[params]: OptionalParams<P>) => send<D>(path, params ?? {})
}

/**
 * Like `defineOperation`, for operations that return a list. If the response contains no list, `data` is an empty
 * array.
 */
function defineListOperation(send: typeof request) {
  return <R, P extends object = Params>(path: string) => async (...[params]: OptionalParams<P>) => {
    const response = await send<R[] | undefined>(path, params ?? {})
    return { ...response, data: response.data ?? [] }
  }
}

/** Defines an operation that is sent with the user's token and enterprise. On customer pages, the token is empty. */
export const post = defineOperation(request)
/** Like `post`, for operations that return a list. */
export const postList = defineListOperation(request)
/** Defines an operation that is sent without a token and an enterprise, for pages that don't require sign-in. */
export const postPublic = defineOperation(publicRequest)
export const postPublicList = defineListOperation(publicRequest)

/**
 * Like `post`, but resolves with undefined instead of rejecting. The user sees the error, unless the path is in
 * `silentErrorPaths` (`utils/appRequest.ts`).
 */
export function postOrUndefined<D = unknown, P extends object = Params>(path: string) {
  return (...[params]: OptionalParams<P>) =>
    new Promise<ResponseEnvelope<D> | undefined>(resolve => _post_form<D>(path, params, resolve, undefined, () => resolve(undefined)))
}

/** Parameters of list operations. Filters are added to them. */
export interface PageParams extends Params {
  pageNo?: number
  pageSize?: number
  keyword?: string
}

/** IDs from URLs are strings. */
export interface Id extends Params {
  id: number | string
}
