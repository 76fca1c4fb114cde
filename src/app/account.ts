import { globalData, setGlobalData } from '@/state/session'
import type { EnterpriseRecord, RightsTree, UserRecord } from '@/types/user'
import { _post_form } from '@/utils/request'
import type { Params, ResponseEnvelope } from '@/utils/request'
import { read, write } from '@/utils/storage'

/** `ended` runs after every answer, and after `then` when there was a good one. */
type Ask = (then?: () => void, ended?: () => void) => void

/** Asks for a part of the session; whoever has signed in or out meanwhile must not find the answer among their own. */
function ask<D>(path: string, params: Params, keep: (answer: ResponseEnvelope<D>) => void, ended?: () => void) {
  const { token } = globalData
  _post_form<D>(path, params, answer => token === globalData.token && keep(answer), undefined, ended)
}

export function getEnterprise(then?: () => void, ended?: () => void) {
  ask<EnterpriseRecord>('/enterprise/detail', { id: globalData.enterprise_id }, ({ data }) => {
    write('enterprise', data)
    write('permanent_code', data?.permanent_code)
    then?.()
  }, ended)
}

export function getUserInfo(then?: () => void, ended?: () => void) {
  ask<UserRecord>('/user/info', {}, ({ data }) => {
    write('user', data)
    write('permanent_code', data?.enterprise?.permanent_code)
    then?.()
  }, ended)
}

export function getFunTree(then?: (answer: { data: RightsTree }) => void, ended?: () => void) {
  ask<RightsTree>('/user/fun_tree', {}, (answer) => {
    write('role', answer.data)
    then?.(answer)
  }, ended)
}

/** The enterprise's own words for its business objects. */
export function getLocal(then?: () => void, ended?: () => void) {
  ask<{ name: string, value: string }[]>('/language_packs/get_by_enterprise', {}, ({ data }) => {
    write('locale', Object.fromEntries((data ?? []).map(({ name, value }) => [name, value])))
    then?.()
  }, ended)
}

/**
 * Start, sign-in and home page want the same records at the same moment: those who come while a question is open
 * share its answer, and its one message when it fails. Resolves with whether there was a good answer.
 */
function shared(question: Ask) {
  let open: { token: string | null, answer: Promise<boolean> } | undefined
  return () => {
    if (open && open.token === globalData.token)
      return open.answer
    const answer = new Promise<boolean>(resolve => question(() => resolve(true), () => resolve(false)))
    const asked = { token: globalData.token, answer }
    open = asked
    answer.then(() => {
      if (open === asked)
        open = undefined
    })
    return answer
  }
}

export const refreshEnterprise = shared(getEnterprise)
export const refreshUser = shared(getUserInfo)
export const refreshRights = shared(getFunTree)
export const refreshTerms = shared(getLocal)

/** Everything that is kept about who is signed in. */
export function refreshSession() {
  refreshEnterprise()
  refreshUser()
  refreshRights()
  refreshTerms()
}

export function getNotReadMsgCount(then?: (count: number) => void) {
  _post_form<{ not_read_msg_count?: number }>('/msg/not_read_msg_count', { user_id: read('user')?.id }, ({ data }) => {
    const count = data?.not_read_msg_count ?? 0
    setGlobalData({ not_read_msg_count: count })
    then?.(count)
  })
}
