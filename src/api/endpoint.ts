import { _post_form } from '@/utils/appRequest'
import { publicRequest, request } from '@/utils/request'
import type { Params, ResponseEnvelope } from '@/utils/request'

/** The parameter object may be left out unless it has a required key. */
type Args<P> = {} extends P ? [params?: P] : [params: P]

function on(road: typeof request) {
  return <D = unknown, P extends object = Params>(path: string) =>
    (...[params]: Args<P>) => road<D>(path, params ?? {})
}

/** Where there is nothing to list, the list is empty. */
function listOn(road: typeof request) {
  return <R, P extends object = Params>(path: string) => async (...[params]: Args<P>) => {
    const answer = await road<R[] | undefined>(path, params ?? {})
    return { ...answer, data: answer.data ?? [] }
  }
}

/** An operation of signed-in staff. */
export const post = on(request)
/** The same, when it answers a list. */
export const postList = listOn(request)
/** An operation of the pages that need no sign-in. */
export const postPublic = on(publicRequest)
export const postPublicList = listOn(publicRequest)

/**
 * An operation of the app's own services, which may run while no page waits for them. It never rejects: without a
 * good answer it resolves with nothing, and whatever the user has to know of that has been said.
 */
export function postForApp<D = unknown, P extends object = Params>(path: string) {
  return (...[params]: Args<P>) =>
    new Promise<ResponseEnvelope<D> | undefined>(resolve => _post_form<D>(path, params, resolve, undefined, () => resolve(undefined)))
}

/** What a page of a list asks for; further conditions ride along. */
export interface Page extends Params {
  pageNo?: number
  pageSize?: number
  keyword?: string
}

/** Ids from a route are texts. */
export interface Id extends Params {
  id: number | string
}
