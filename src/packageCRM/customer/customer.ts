import { tagList } from '@/api/customer'
import type { FilterItem } from '@/components/filterPanel/types'
import type { SortOption } from '@/components/pages/sorting'
import { globalData, usesWeCom } from '@/state/session'
import { term } from '@/state/terms'
import type { CardColumn } from '@/types/card'
import type { LogEntry } from '@/types/common'
import type { Customer } from '@/types/crm'

export const cardConfig: CardColumn[] = [
  { cardIndex: 'code', title: 'customer.name&&编号', appTitle: 'customer.name&&编号', dataIndex: 'code', type: 'local', default: true },
  { cardIndex: 'default_linkman.name', title: '联系人', dataIndex: 'default_linkman.name', type: 'expand-txt', childIndex: 'default_linkman.mobile', childType: 'btn', default: false },
  { cardIndex: 'default_address.full_address', title: '地址', dataIndex: 'default_address.full_address', type: 'txt', default: false },
  { cardIndex: 'resp_user', title: '负责人', dataIndex: 'resp_user', type: 'user', default: true },
]

export const sortList: SortOption[] = [
  { id: 1, name: '创建时间', sortField: 'created_at' },
  { id: 2, name: '更新时间', sortField: 'updated_at' },
  { id: 3, name: '距离', sortField: 'distance' },
]

async function loadTags() {
  const { data } = await tagList()
  return { checkData: data.map(({ id, name }) => ({ id, text: name })) }
}

/** The filter writes what is chosen into its items, so every visit gets its own. */
export function createFilter(): FilterItem[] {
  const customer = term('customer.name')
  const nameOf = (target: string) => globalData.environment === 'wxwork' ? '人名' : target
  return [
    {
      title: '显示范围',
      dataIndex: 'belonging',
      searchKey: 'belonging',
      type: 'radio-button',
      value: 0,
      options: ['全部', '团队', '我负责的', '我关注的'].map((text, value) => ({ value, text: text + customer })),
    },
    { title: '启用/禁用', dataIndex: 'is_enable', searchKey: 'customer_is_enable', type: 'radio-button', value: 0, options: choices('全部', '启用', '禁用') },
    { title: '关注', dataIndex: 'followed', searchKey: 'customer_followed', type: 'radio-button', value: 0, options: choices('全部', '关注', '未关注') },
    { title: 'customer.name&&标签', dataIndex: 'tag_ids', searchKey: 'customer_tag_ids', type: 'check-box', load: loadTags },
    { title: 'customer.name&&编号', dataIndex: 'code', searchKey: 'customer_code', type: 'input' },
    { title: nameOf('customer.name&&名'), dataIndex: 'name', searchKey: 'customer_name', type: 'input', placeholder: nameOf('customer.name&&名/简拼') },
    { title: '联系人', dataIndex: 'linkman_name', searchKey: 'customer_linkman_name', type: 'input' },
    { title: '负责人', dataIndex: 'resp_user_name', searchKey: 'customer_resp_user_name', type: 'input', placeholder: '人名/简拼' },
    { title: '创建时间', dataIndex: 'createDate', searchKey: 'customer_createDate', type: 'data', startK: 'created_at_start', endK: 'created_at_end' },
    { title: '地址', dataIndex: 'address', searchKey: 'customer_address', viewId: 'id_address', type: 'address' },
  ].map(item => ({ default: true, ...item } as FilterItem))
}

const choices = (...texts: string[]) => texts.map((text, value) => ({ value, text }))

/** Ids and names come apart; a name that is missing leaves its tag empty. */
export function tagsOf({ tag_ids, tag_names }: Pick<Customer, 'tag_ids' | 'tag_names'>) {
  const names = (tag_names ?? '').split(',')
  return (tag_ids ?? []).map((id, at) => ({ id, name: names[at] ?? '' }))
}

/** When, by whom and how a customer was last touched; the time may be cut to its day. In WeCom only its host may write names. */
export function lastActivity(entry?: LogEntry | null, timeLength = 16) {
  if (!entry)
    return ''
  const person = usesWeCom() ? '' : entry.operator?.real_name
  return [entry.created_at.slice(0, timeLength), person, entry.operation_name].filter(Boolean).join(' ')
}
