import { expect, it } from 'vitest'
import type { CardColumn } from '@/types/card'
import type { FieldDefinition } from '@/types/common'
import { createCardLines } from './layout'
import type { CardLayout } from './layout'

const columns: CardColumn[] = [
  { title: '编号', cardIndex: 'code', dataIndex: 'code', type: 'txt', default: true },
  { title: '负责人', cardIndex: 'resp', dataIndex: 'resp_user.real_name', type: 'txt', default: true },
  { title: '备注', cardIndex: 'remark', dataIndex: 'remark', type: 'txt' },
]
const fields = [{ name: 'e___1', label: '行业', type: 'selector' }, { name: 'e___2', label: '人数', type: 'num_ipt' }] as FieldDefinition[]
const entry = (cardIndex: string, selected: boolean) => ({ cardIndex, dataIndex: cardIndex, selected })
const field = (dataIndex: string, selected = true) => ({ dataIndex, selected, isExtField: true })

it.each<[string, CardLayout, string]>([
  ['the default columns if there is no layout, even those that the view hides', { hidden: [{ cardIndex: 'code' }] }, '编号 负责人'],
  ['the default columns if the layout selects none', { saved: columns.map(({ cardIndex }) => entry(cardIndex!, false)) }, '编号 负责人'],
  ['the columns in the order of the layout, followed by new default columns', { saved: [entry('remark', true), entry('code', true)] }, '备注 编号 负责人'],
  ['the extension fields of the layout between other columns', { saved: [entry('code', true), field('e___2'), entry('resp', true)] }, '编号 人数 负责人'],
  ['no extension fields that have been deleted', { saved: [field('e___9'), entry('code', true), entry('resp', false)] }, '编号'],
  ['no columns that the view hides', { saved: [entry('code', true), entry('remark', true)], hidden: [{ cardIndex: 'code' }] }, '备注 负责人'],
  ['a column at its saved position even if the key of its value has changed', { saved: [entry('resp', true), entry('code', true)] }, '负责人 编号'],
])('shows %s', (_, layout, labels) => {
  const cards = createCardLines([{ code: 'A1' }, {}], columns, { fields, ...layout })
  expect(cards.map(lines => lines.map(({ label }) => label).join(' '))).toEqual([labels, labels])
})

it('returns an entry for every row, even if there is nothing to show', () => {
  expect(createCardLines([{}, {}], [], {})).toEqual([[], []])
})
