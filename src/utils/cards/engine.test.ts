import { describe, expect, it } from 'vitest'
import type { CardColumn } from '@/types/card'
import { getItemList, getItemType, getNewWorkOrderItem, getNewWorkOrderType, getReceiptItems } from './engine'

/** Returns the line of a column for a row whose only value is `value`. */
function getLine(column: Partial<CardColumn>, value?: unknown, terms?: Record<string, string>) {
  const [[line]] = getReceiptItems([{ v: value }], [{ title: '', dataIndex: 'v', type: 'txt', selected: true, ...column }], terms)
  return line
}

describe('card lines', () => {
  const users = [{ user: { real_name: '李工', team: { name: '一组' } } }, { user: { real_name: '王工' } }]

  it.each<[string, Partial<CardColumn>, unknown, string, unknown]>([
    ['a text', { type: 'txt' }, '主轴', 'txt', '主轴'],
    ['a placeholder for an empty text', { type: 'txt' }, '', 'txt', '无'],
    ['nothing for an empty extension field', { type: 'text_ipt' }, null, 'txt', ''],
    ['a placeholder for an empty formula', { type: 'formula' }, null, 'txt', '无'],
    ['a number with at most 8 decimal places, without rounding', { type: 'num_ipt' }, 0.123456789, 'txt', '0.12345678'],
    ['nothing for an empty number field', { type: 'num_ipt' }, '', 'txt', ''],
    ['0 for an empty number column', { type: 'number' }, null, 'txt', '0'],
    ['an amount with its currency', { type: 'local_money' }, 12.5, 'txt', '12.5元'],
    ['0 for an empty amount', { type: 'local_money' }, undefined, 'txt', '0元'],
    ['a time without seconds', { type: 'datetime' }, '2024-03-01 08:05:59', 'txt', '2024-03-01 08:05'],
    ['nothing for an empty time field', { type: 'datetime' }, null, 'txt', ''],
    ['a placeholder for an empty time column', { type: 'dateTime' }, null, 'txt', '无'],
    ['the name of a code', { type: 'enums_tag', enumsIndex: 'SCENE_TYPE.SCENE' }, 2, 'enums_tag', '电话'],
    ['nothing for a code that is a string instead of a number', { type: 'enums_tag', enumsIndex: 'SCENE_TYPE.SCENE' }, '2', 'enums_tag', ''],
    ['a placeholder for missing files of the type `enums_attachments`', { type: 'enums_attachments' }, null, 'enums_attachments', '无'],
    ['an empty list for missing photos', { type: 'shot' }, null, 'attachments', []],
    ['nothing for an empty phone number', { type: 'mobile' }, null, 'phone', ''],
    ['nothing for a missing user', { type: 'user' }, null, 'user', null],
    ['the user in each element', { type: 'userChildArr', childIndex: 'user' }, users, 'userChildArr', users.map(({ user }) => user)],
    ['an empty list for missing users', { type: 'userChildArr', childIndex: 'user' }, undefined, 'userChildArr', []],
    ['a text of each element', { type: 'txt_array', childIndex: 'user.real_name' }, users, 'txt', '李工\n王工'],
    ['a placeholder for a missing list of texts', { type: 'txt_array', childIndex: 'user.real_name' }, undefined, 'txt', '无'],
    ['images of a banner', { type: 'banner' }, ['a.png'], 'banner', ['a.png']],
  ])('shows %s', (_, column, value, type, shown) => {
    expect(getLine(column, value)).toMatchObject({ type, value: shown })
  })

  it.each([
    ['customer.name', '无'],
    ['order.customer.name', '远东模具'],
    ['order.customer.region.name', '苏州'],
    ['order.customer.region.name.first', '无'],
    ['percent,done,total', [33.33333333, 1, 0]],
  ])('shows the value of the path %s', (dataIndex, shown) => {
    const row = { order: { customer: { name: '远东模具', region: { name: '苏州' } } }, percent: 33.333333339, done: 1 }
    expect(getReceiptItems([row], [{ title: '', dataIndex, type: 'txt', selected: true }])[0][0].value).toEqual(shown)
  })

  it('adds a second value and the color of a tag if the column defines them', () => {
    const row = { name: '李工', tel: '13800000001', status: 1, color: '2' }
    const [lines] = getReceiptItems([row], [
      { title: '联系人', dataIndex: 'name', type: 'expand-txt', childIndex: 'tel', childType: 'btn', selected: true },
      { title: '方式', dataIndex: 'status', type: 'enums_tag', enumsIndex: 'SCENE_TYPE', colorIndex: 'color', selected: true },
    ])
    expect(lines).toEqual([
      { label: '联系人', type: 'txt', value: '李工', children: { label: '', value: '13800000001', type: 'btn' } },
      { label: '方式', type: 'enums_tag', value: '现场', tag_color: '2' },
    ])
  })

  it('returns one entry per row, or none if no column is selected', () => {
    const column: CardColumn = { title: '', dataIndex: 'v', type: 'txt' }
    expect(getReceiptItems([{ v: 1 }, {}], [{ ...column, selected: true }, column])).toEqual([
      [expect.objectContaining({ value: 1 })],
      [expect.objectContaining({ value: '无' })],
    ])
    expect(getReceiptItems([{ v: 1 }], [column])).toEqual([])
  })

  it('returns an empty object if the `selected` of the column differs from the parameter `selected`', () => {
    const column: CardColumn = { title: '', dataIndex: 'v', type: 'txt' }
    expect(getItemList({ v: 1 }, column, 'txt', '', true)).toEqual({})
    expect(getItemList({ v: 1 }, column, 'txt', '', false)).toMatchObject({ value: 1 })
  })
})

it.each<[string, CardColumn['type'], Record<string, string> | undefined, string | undefined]>([
  ['goods.name&&规格', 'local', { 'goods.name': '货品' }, '货品规格'],
  ['goods.name&&规格&&更多', 'local', {}, 'goods.name规格'],
  ['goods.name', 'tags_local', { 'goods.name': '货品' }, '货品'],
  ['编号', 'local', {}, undefined],
  ['编号', 'local', undefined, '编号'],
  ['goods.name', 'txt', { 'goods.name': '货品' }, 'goods.name'],
])('returns the label for the title %s of a column of type %s', (title, type, terms, label) => {
  expect(getLine({ title, type }, '', terms)?.label).toBe(label)
})

describe('work order columns', () => {
  it.each([
    ['totalCost', 1.123456789, 1.123456789],
    ['money', 1.123456789, 1.12345678],
    ['unknown', '原样', '原样'],
  ])('formats the attribute %s with its `displayType` or `type` in `workOrderColumns`, or as text if it is unknown', (
    dataKey,
    value,
    shown,
  ) => {
    const column: CardColumn = { title: '', dataIndex: 'elsewhere', type: 'new_work_order', dataKey, selected: true }
    expect(getReceiptItems([{ [dataKey]: value }], [column])[0][0]).toMatchObject({ value: shown, type: 'txt' })
  })

  it('replaces the column of the page with the one in `workOrderColumns`, unless `fixedColumn` is set', () => {
    const column: CardColumn = { title: '产品编号', dataIndex: 'code', type: 'new_work_order', dataKey: 'single_ids', selected: true }
    const rows = [{ goods_names: '加工中心', code: 'A1' }]
    expect(getReceiptItems(rows, [column], { 'single.name': '机台' })[0][0])
      .toMatchObject({ label: '机台', value: '加工中心', type: 'txt' })
    expect(getReceiptItems(rows, [{ ...column, fixedColumn: true }], {})[0][0])
      .toMatchObject({ label: '产品编号', value: 'A1', type: 'new_work_order' })
  })

  it('returns columns for known and unknown attributes', () => {
    expect(getNewWorkOrderItem('team_id', '班组', 'tag'))
      .toEqual({ cardIndex: 'team_id', dataIndex: 'team.name', title: '班组', type: 'txt', default: true })
    expect(getNewWorkOrderItem('x', '其他', 'tag')).toEqual({ cardIndex: 'x', dataIndex: 'x', title: '其他', type: 'tag', default: false })
    expect(['handlers', 'single_ids', 'remark', 'x'].map(getNewWorkOrderType)).toEqual(['userChildArr', 'txt', 'txt', 'txt'])
  })
})

it('converts the types of extension fields to display types', () => {
  expect(['sign', 'mobile', 'association_attr', 'craft_list'].map(getItemType)).toEqual(['attachments', 'phone', 'txt', 'craft_list'])
})
