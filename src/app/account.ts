import { globalData, setGlobalData } from '@/state/session'
import type { EnterpriseRecord, RightsTree, UserRecord } from '@/types/user'
import { _post_form } from '@/utils/request'
import type { Params } from '@/utils/request'
import { read, write } from '@/utils/storage'

/**
 * Asks for a part of the session; whoever has signed in or out meanwhile must not find the answer among their own.
 * Resolves with whether there was a good answer.
 */
function ask<D>(path: string, params: Params, keep: (data: D) => void) {
  const { token } = globalData
  return new Promise<boolean>(resolve => _post_form<D>(path, params, ({ data }) => {
    // An empty answer takes nothing away.
    if (token !== globalData.token || !data)
      return
    keep(data)
    resolve(true)
  }, undefined, () => resolve(false)))
}

export function getEnterprise() {
  return ask<EnterpriseRecord>('/enterprise/detail', { id: globalData.enterprise_id }, (enterprise) => {
    write('enterprise', enterprise)
    write('permanent_code', enterprise.permanent_code)
  })
}

export function getUserInfo() {
  return ask<UserRecord>('/user/info', {}, (user) => {
    write('user', user)
    write('permanent_code', user.enterprise?.permanent_code)
  })
}

export const getFunTree = () => ask<RightsTree>('/user/fun_tree', {}, rights => write('role', rights))

/** The enterprise's own words for its business objects. */
export function getLocal() {
  return ask<{ name: string, value: string }[]>('/language_packs/get_by_enterprise', {}, (terms) => {
    write('locale', Object.fromEntries(terms.map(({ name, value }) => [name, value])))
  })
}

/**
 * Start, sign-in and home page want the same records at the same moment: those who come while a question is open
 * share its answer, and its one message when it fails.
 */
function shared(question: () => Promise<boolean>) {
  let open: { token: string | null, answer: Promise<boolean> } | undefined
  return () => {
    if (open && open.token === globalData.token)
      return open.answer
    const asked = { token: globalData.token, answer: question() }
    open = asked
    asked.answer.then(() => {
      if (open === asked)
        open = undefined
    })
    return asked.answer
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
