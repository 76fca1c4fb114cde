import { globalData, setGlobalData } from '@/state/session'
import type { EnterpriseRecord, RightsTree, UserRecord } from '@/types/user'
import { _post_form } from '@/utils/request'
import { read, write } from '@/utils/storage'

export function getEnterprise() {
  _post_form<EnterpriseRecord>('/enterprise/detail', { id: globalData.enterprise_id }, ({ data }) => {
    write('enterprise', data)
    write('permanent_code', data?.permanent_code)
  })
}

/** `ended` runs after every answer, and after `then` when there was a good one. */
export function getUserInfo(then?: () => void, ended?: () => void) {
  _post_form<UserRecord>('/user/info', {}, ({ data }) => {
    write('user', data)
    write('permanent_code', data?.enterprise?.permanent_code)
    then?.()
  }, undefined, ended)
}

export function getFunTree(then?: (answer: { data: RightsTree }) => void, ended?: () => void) {
  _post_form<RightsTree>('/user/fun_tree', {}, (answer) => {
    write('role', answer.data)
    then?.(answer)
  }, undefined, ended)
}

/** The enterprise's own words for its business objects. */
export function getLocal(then?: () => void) {
  _post_form<{ name: string, value: string }[]>('/language_packs/get_by_enterprise', {}, ({ data }) => {
    write('locale', Object.fromEntries((data ?? []).map(({ name, value }) => [name, value])))
    then?.()
  })
}

export function getNotReadMsgCount(then?: (count: number) => void) {
  _post_form<{ not_read_msg_count?: number }>('/msg/not_read_msg_count', { user_id: read('user')?.id }, ({ data }) => {
    const count = data?.not_read_msg_count ?? 0
    setGlobalData({ not_read_msg_count: count })
    then?.(count)
  })
}
