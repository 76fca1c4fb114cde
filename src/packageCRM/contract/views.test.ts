import { expect, it } from 'vitest'
import type { FieldDefinition } from '@/types/common'
import { getCurrentPeriod } from '@/utils/periods'
import { cardConfig, mergeContract } from './contractList'
import { addCounts, getConditions, getHiddenColumns, getQuickFilters } from './views'

function field(name: string, type: string) {
  return ({
    name,
    label: '付款方式',
    type,
    field_options: [{ the_key: 1, the_value: '预付' }, { the_key: 2, the_value: '月结' }],
  }) as FieldDefinition
}
const fields = [field('e___7', 'selector'), field('e___8', 'text_ipt')]

const getFilters = (...quick_filter: string[]) => getQuickFilters({ quick_filter }, fields)

function getTexts(filters: ReturnType<typeof getFilters>) {
  return filters.map(({ options }) => options.map(({ text, countText }) => countText ?? text))
}

it('shows the quick filters in the order of the view, with the counts that the backend returns', () => {
  const filters = getFilters('e___7', 'status', 'e___8', 'gone')
  expect(getTexts(filters)).toEqual([['付款方式', '全部', '预付', '月结'], ['审核状态', '全部', '草稿', '待审', '通过', '退回']])
  const counts = { status_count: { draft: 3, wait: 0, pass: 12, reject: 1 } }
  expect(getTexts(addCounts(filters, counts))[1]).toEqual(['审核状态', '全部', '草稿(3)', '待审(0)', '通过(12)', '退回(1)'])
  expect(getQuickFilters({} as never, fields)).toEqual([])
})

it('converts the selected options to request parameters', () => {
  const filters = getFilters('status', 'e___7', 'is_producing', 'created_at')
  const [created_at_start, created_at_end] = getCurrentPeriod('week')
  expect(getConditions(filters, { status: 2, e___7: 0, is_producing: undefined, created_at: 2 }))
    .toEqual({ status: 2, created_at_start, created_at_end })
  expect(getConditions(filters, { created_at: 0 })).toEqual({})
  expect(getConditions(getFilters('e___7'), { status: 2, e___7: 1 })).toEqual({ e___7: 1 })
})

it('hides the card columns that a view has disabled', () => {
  const entry = (name: string, is_system_definition: 1 | 2, is_enable: 1 | 2) => ({
    name,
    dataIndex: name,
    is_system_definition,
    is_enable,
  })
  const display_fields = [
    entry('goods_name', 1, 2),
    entry('customer_contract_money', 1, 1),
    entry('unknown', 1, 2),
    entry('customer_contract.e___8', 2, 2),
    entry('e___7', 2, 2),
  ]
  expect(getHiddenColumns({ display_fields }, cardConfig))
    .toEqual([{ cardIndex: 'goods_name' }, { cardIndex: 'e___8' }, { cardIndex: 'e___7' }])
})

it('gives a goods line the ID, status and customer of its contract', () => {
  const line = { id: 71, goods_names: '水泵', customer_contract: { id: 5, status: 3, customer: { name: '华东机电' } } }
  expect(mergeContract(line as never)).toMatchObject({ id: 5, lineId: 71, status: 3, customer: { name: '华东机电' }, goods_names: '水泵' })
})
