import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import type { FilterItem } from '@/components/filterPanel/types'
import { callout } from '@/components/place/callout'
import { Enums } from '@/enums'
import { globalData } from '@/state/session'
import type { CardColumn } from '@/types/card'
import type { CustomerRemind, Linkman } from '@/types/crm'

export const visit = 1

/** In the order in which they are offered. */
export const followTypes = [
  { id: 2, name: '电话跟单' },
  { id: 3, name: '网络跟单' },
  { id: visit, name: '上门跟单' },
]

export const typeName = (type?: number) => followTypes.find(({ id }) => id === Number(type))?.name ?? Enums.EMPTY_TEXT

export const columns: CardColumn[] = [
  { cardIndex: 'linkman.name', title: '联系人', dataIndex: 'linkman.name', type: 'txt', default: true },
  { cardIndex: 'linkman.mobile', title: '联系电话', dataIndex: 'linkman.mobile', type: 'txt', default: true },
  { cardIndex: 'follow_type_name', title: '跟单类型', dataIndex: 'follow_type_name', type: 'tag', default: false },
  { cardIndex: 'content', title: '跟单内容', dataIndex: 'content', type: 'txt', default: false },
  { cardIndex: 'user', title: '跟单人', dataIndex: 'user', type: 'user', default: false },
  { cardIndex: 'created_at', title: '跟单时间', dataIndex: 'created_at', type: 'dateTime', default: true },
]

/** The filter writes what is chosen into its items, so every visit gets its own. */
export function createFilter(): FilterItem[] {
  const nameOf = (target: string) => globalData.environment ? '人名' : target
  return [
    { title: '跟单类型', dataIndex: 'follow_type', type: 'radio-button', value: 0, options: ['全部', '上门', '电话', '网络'].map((text, value) => ({ value, text })) },
    { title: nameOf('customer.name&&名'), dataIndex: 'customer_name', type: 'input', placeholder: nameOf('customer.name&&名/简拼') },
    { title: '跟单人', dataIndex: 'follow_user_name', type: 'input', placeholder: '人名/简拼' },
    { title: '跟单内容', dataIndex: 'content', type: 'input' },
    { title: '跟单时间', dataIndex: 'created_at', type: 'data', startK: 'created_at_start', endK: 'created_at_end' },
  ].map(item => ({ default: true, searchKey: item.dataIndex, ...item } as FilterItem))
}

export const contactText = ({ name, mobile }: Pick<Linkman, 'name' | 'mobile'>) => mobile ? `${name}(${mobile})` : name

/** The reminder comes an hour before the time that was agreed on. */
export function reminderText(nextTime: string) {
  const time = dayjs(nextTime.replace(/-/g, '/')).subtract(1, 'hour').locale('zh-cn')
  return `将在${time.format('YYYY-MM-DD ( dddd ) Ahh点')}提醒您跟单`
}

/** As many characters stand on one line over the marker. */
const lineLength = 16

export function calloutOf(address: CustomerRemind['address']) {
  const lines = address.match(new RegExp(`.{1,${lineLength}}`, 'gu')) ?? []
  return callout(lines.join('\n'))
}
