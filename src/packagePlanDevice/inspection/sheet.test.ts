import { expect, it } from 'vitest'
import type { CheckItem } from '@/types/common'
import { getAddedPaths, getPageCount, hasSameContent, toDraft, toGoodsList, toValues, updateFiles } from './sheet'

const items = Array.from({ length: 25 }, (_, index) => ({ name: `e___${index + 1}`, type: index === 1 ? 'shot' : 'text_ipt', selected: index !== 2 }) as CheckItem)

it('renders all pages that a draft has items of', () => {
  const createDraft = (count: number) => toDraft(items.slice(0, count), { e___1: 'a' })
  expect([undefined, createDraft(10), createDraft(11), createDraft(25)].map(draft => getPageCount(items, draft))).toEqual([1, 1, 2, 3])
  // The enterprise has removed items since the draft was stored.
  expect(getPageCount(items.slice(0, 12), createDraft(25))).toBe(2)
})

it('restores the linked record of a draft, even if an older draft only has its ID', () => {
  const linked = { ...items[0], type: 'association_object' } as CheckItem
  const labeled = { id: 21, label: '3 号桥式起重机' }
  expect(toValues([linked], toDraft([linked], { e___1: labeled })).e___1).toEqual(labeled)
  expect(toValues([linked], toDraft([linked], { e___1: 21 })).e___1).toEqual({ id: 21, label: '21' })
  expect(toValues([linked], toDraft([linked], { e___1: '' })).e___1).toBe('')
})

it('clears selected options that no longer exist', () => {
  const field_options = [{ the_key: 1, the_value: '过载' }, { the_key: 2, the_value: '超程', del: 1 }]
  const restore = (type: string, keys: unknown) => toValues([{ ...items[0], type, field_options } as CheckItem], { fieldValue: { e___1: keys } }).e___1
  expect([1, 2, 3, ''].map(key => restore('selector', key))).toEqual(['1', '', '', ''])
  expect(['1,2,3', '2'].map(keys => restore('multi_selector', keys))).toEqual(['1', ''])
})

it('converts the value of a draft if the type of the item has changed', () => {
  const field_options = [{ the_key: 1, the_value: '过载' }, { the_key: 2, the_value: '超程' }]
  const file = '[{"url":"wxfile://store/1"}]'
  const convert = ([previousType, value, type]: string[]) => toValues([{ ...items[0], type, field_options } as CheckItem], toDraft([{ ...items[0], type: previousType, field_options } as CheckItem], { e___1: value })).e___1
  expect([['num_ipt', '3.5', 'text_ipt'], ['multi_selector', '1,2', 'multi_text_ipt'], ['multi_selector', '2', 'selector'], ['multi_selector', '1,2', 'selector'], ['num_ipt', '3.5', 'shot'], ['shot', file, 'text_ipt'], ['shot', file, 'file']].map(convert)).toEqual(['3.5', '过载,超程', '2', '', '', '', file])
})

it('ignores local paths in the data of a linked record', () => {
  const linked = { ...items[0], type: 'association_attr' } as CheckItem
  const draft = toDraft([linked, items[1]], { e___1: '[{"url":"app://store/_doc/contacts.db"}]', e___2: '[{"url":"app://store/_doc/1.jpg"}]' })
  expect(getAddedPaths(draft)).toEqual(['app://store/_doc/1.jpg'])
})

it('updates only the files of a draft', () => {
  const draft = toDraft(items, { e___1: 'as saved', e___2: '[{"url":"wxfile://store/1"}]', goods_list: [] })
  const updated = updateFiles(draft, { e___1: 'typed since', e___2: '[{"url":"/f/1"}]' })
  expect(updated.fieldValue).toMatchObject({ e___1: 'as saved', e___2: '[{"url":"/f/1"}]' })
  expect(updated.fieldValueList.slice(0, 3)).toMatchObject([{ the_value: 'as saved' }, { the_value: '[{"url":"/f/1"}]' }, { selected: false }])
  expect(updated.goodsList).toEqual([])
})

it('submits the stock IDs of parts, and 0 for missing numbers', () => {
  expect(toGoodsList([{ id: 7, stock_id: 7, resultId: 7, count: 2.5, goods: { selling_money: 86 } }, { id: 8 }] as never)).toEqual([
    { stock_id: 7, number: 2.5, sale_price: 86 },
    { stock_id: 8, number: 0, sale_price: 0 },
  ])
})

it('recognizes a submitted sheet by the content of its record', () => {
  const item = (name: string, type: string, more = {}) => ({ name, label: name, type, selected: true, ...more }) as CheckItem
  const field_options = [{ the_key: 1, the_value: '过载' }, { the_key: 2, the_value: '超程' }]
  const items = [item('读数', 'num_ipt'), item('报警', 'multi_selector', { field_options, selected: false }), item('照片', 'shot'), item('备注', 'text_ipt', { selected: false }), item('异响', 'text_ipt'), item('位置', 'location'), item('客户', 'association_object')]
  const values = { 读数: '0.50', 报警: '2,1', 照片: '[{"url":"/f/1"}]', 备注: '1,2 ', 异响: '', 客户: { id: 7, label: 'KH7 | 恒锐' }, goods_list: [{ count: 2, goods: { code: 'BJ1' } }] }
  const record = {
    ext_data: [
      { label: '照片', type: 'shot', value: '[{"id":7,"url":"/f/1","full_url":"http://host/f/1"}]' },
      { label: '备注', type: 'text_ipt', value: '1,2', is_exception: 1 },
      { label: '读数', type: 'num_ipt', value: 0.5 },
      { label: '客户', type: 'association_object', value: '恒锐' },
      { label: '报警', type: 'multi_selector', value: '过载,超程', is_exception: 1 },
    ],
    goods_record: [{ number: '2.00000000', goods: { code: 'BJ1' } }],
  } as never
  expect(hasSameContent(toDraft(items, values), record)).toBe(true)
  const changes = [{ 读数: '0' }, { 读数: '' }, { 报警: '1' }, { 照片: '[{"url":"/f/2"}]' }, { 备注: '2,1' }, { 异响: '有' }, { 客户: { id: 8, label: 'KH8 | 恒锐机电' } }, { 客户: { id: '', label: '' } }, { goods_list: [] }]
  expect(changes.filter(change => hasSameContent(toDraft(items, { ...values, ...change }), record))).toEqual([])
  // Ignores the result of selections, because it depends on the value and on a rule that the enterprise may have
  // changed in the meantime. The result of texts is compared, because the user decides on it.
  const markNormal = (...types: string[]) => toDraft(items.map(item => types.includes(item.type) ? { ...item, selected: true } : item), values)
  expect(hasSameContent(markNormal('multi_selector'), record)).toBe(true)
  expect(hasSameContent(markNormal('text_ipt'), record)).toBe(false)
})
