import { publicRequest, request } from '@/utils/request'
import type { Params } from '@/utils/request'

/** The parameter object may be left out unless it has a required key. */
type Args<P> = {} extends P ? [params?: P] : [params: P]

function on(road: typeof request) {
  return <D = unknown, P extends object = Params>(path: string) =>
    (...[params]: Args<P>) => road<D>(path, params ?? {})
}

/** An operation of signed-in staff. */
export const post = on(request)
/** An operation of the pages that need no sign-in. */
export const postPublic = on(publicRequest)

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
