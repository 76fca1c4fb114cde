import { column } from '@/components/card/column'
import 'dayjs/locale/zh-cn'
import { dateRange, input, nameSearchText, radio } from '@/components/filterPanel/items'
import { createCallout } from '@/components/place/callout'
import { Enums } from '@/enums'
import type { CustomerRemind, Linkman } from '@/types/crm'
import { parseChinaTime } from '@/utils/backendTime'

export const visitType = 1

/** Options in the order of the picker. */
export const followTypes = [
  { id: 2, name: '电话跟单' },
  { id: 3, name: '网络跟单' },
  { id: visitType, name: '上门跟单' },
]

export const getTypeName = (type?: number) => followTypes.find(({ id }) => id === Number(type))?.name ?? Enums.EMPTY_TEXT

export const columns = [
  column('联系人', 'linkman.name', 'txt'),
  column('联系电话', 'linkman.mobile', 'txt'),
  column('跟单类型', 'follow_type_name', 'tag', false),
  column('跟单内容', 'content', 'txt', false),
  column('跟单人', 'user', 'user', false),
  column('跟单时间', 'created_at', 'dateTime'),
]

export function createFilter() {
  return [
    radio('跟单类型', 'follow_type', ['上门', '电话', '网络']),
    input(nameSearchText('customer.name&&名'), 'customer_name', nameSearchText('customer.name&&名/简拼')),
    input('跟单人', 'follow_user_name', '人名/简拼'),
    input('跟单内容', 'content'),
    dateRange('跟单时间', 'created_at'),
  ]
}

export const formatContact = ({ name, mobile }: Pick<Linkman, 'name' | 'mobile'>) => mobile ? `${name}(${mobile})` : name

export const toContactOption = ({ id, name = '', mobile = '' }: Partial<Linkman>) => ({ id, text: formatContact({ name, mobile }) })

/** Returns the text that tells the user when the reminder comes: one hour before `nextTime`. */
export function getReminderText(nextTime: string) {
  const time = parseChinaTime(nextTime).subtract(1, 'hour').locale('zh-cn')
  return `将在${time.format('YYYY-MM-DD ( dddd ) Ahh点')}提醒您跟单`
}

/** Number of characters per line in the map callout. */
const lineLength = 16

export function createAddressCallout(address: CustomerRemind['address']) {
  const lines = address.match(new RegExp(`.{1,${lineLength}}`, 'gu')) ?? []
  return createCallout(lines.join('\n'))
}
