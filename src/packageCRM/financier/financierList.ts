import type { FilterItem } from '@/components/filterPanel/types'
import type { SortOption } from '@/components/pages/sorting'
import { dateRange, input, nameSearchText, radio } from '@/components/filterPanel/items'
import { financier as financierColumns, toListColumns } from '../customer/detail/columns'

export const cardConfig = toListColumns(financierColumns, { hiddenByDefault: ['remark', 'created_at'] })

export const sortList: SortOption[] = [{ id: 1, name: '创建时间', sortField: 'created_at' }]

/** Names of the statuses in the order of their codes, starting with 1. */
export const statusNames = ['审核通过', '退回', '待审']

export function createFilter(): FilterItem[] {
  return [
    radio('收/支', 'direction', ['收入', '支出']),
    radio('状态', 'status', statusNames),
    input('合同编号', 'customer_contract_code'),
    input(nameSearchText('customer.name&&名'), 'customer_name', nameSearchText('customer.name&&名/简拼')),
    input('创建人', 'create_user_name', '人名/简拼'),
    dateRange('创建时间', 'created_at', { savedAs: 'customer_createDate' }),
  ]
}
