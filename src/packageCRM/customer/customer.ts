import { column } from '@/components/card/column'
import { tagList } from '@/api/customer'
import { dateRange, input, nameSearchText, radio, toOptions } from '@/components/filterPanel/items'
import type { FilterItem } from '@/components/filterPanel/types'
import type { SortOption } from '@/components/pages/sorting'
import { usesWeCom } from '@/state/session'
import { term } from '@/state/terms'
import type { LogEntry } from '@/types/common'
import type { Customer } from '@/types/crm'

export const cardConfig = [
  column('customer.name&&编号', 'code', 'local'),
  column('联系人', 'default_linkman.name', 'expand-txt', false, { childIndex: 'default_linkman.mobile', childType: 'btn' }),
  column('地址', 'default_address.full_address', 'txt', false),
  column('负责人', 'resp_user', 'user'),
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

export function createFilter(): FilterItem[] {
  const customer = term('customer.name')
  const scopes = ['全部', '团队', '我负责的', '我关注的'].map(text => text + customer)
  const items = [
    radio('启用/禁用', 'is_enable', ['启用', '禁用']),
    radio('关注', 'followed', ['关注', '未关注']),
    { title: 'customer.name&&标签', dataIndex: 'tag_ids', type: 'check-box', load: loadTags },
    input('customer.name&&编号', 'code'),
    input(nameSearchText('customer.name&&名'), 'name', nameSearchText('customer.name&&名/简拼')),
    input('联系人', 'linkman_name'),
    input('负责人', 'resp_user_name', '人名/简拼'),
    dateRange('创建时间', 'created_at', { savedAs: 'createDate' }),
    { title: '地址', dataIndex: 'address', type: 'address' },
  ].map(item => ({ ...item, default: true, searchKey: `customer_${item.dataIndex}` } as FilterItem))
  return [radio('显示范围', 'belonging', [], { options: toOptions(...scopes) }), ...items]
}

/** Combines the tag IDs with their names, which the backend sends as one comma-separated text. */
export function getTags({ tag_ids, tag_names }: Partial<Pick<Customer, 'tag_ids' | 'tag_names'>>) {
  const names = (tag_names ?? '').split(',')
  return (tag_ids ?? []).map((id, index) => ({ id, name: names[index] ?? '' }))
}

/**
 * Returns the time, user and type of a log entry. Omits the user if the enterprise uses WeCom, because only WeCom's own
 * component can show the name. With a `timeLength` of 10, the time is only a date.
 */
export function describeLogEntry(entry?: LogEntry | null, timeLength = 16) {
  if (!entry)
    return ''
  const userName = usesWeCom() ? '' : entry.operator?.real_name
  return [entry.created_at?.slice(0, timeLength), userName, entry.operation_name].filter(Boolean).join(' ')
}
