import { expect, it } from 'vitest'
import type { CheckItem } from '@/types/common'
import { getAddedPaths, getLostLabels, getPageCount, toDraft, toGoodsList, toValues, updatePhotoOrigin } from './sheet'

const items = Array.from(
  { length: 25 },
  (_, index) => ({ name: `e___${index + 1}`, type: index === 1 ? 'shot' : 'text_ipt', selected: index !== 2 }) as CheckItem,
)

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
  const restore = (type: string, keys: unknown) => {
    const item = { ...items[0], type, field_options } as CheckItem
    return toValues([item], toDraft([item], { e___1: keys })).e___1
  }
  expect([1, 2, 3, ''].map(key => restore('selector', key))).toEqual(['1', '', '', ''])
  expect(['1,2,3', '2'].map(keys => restore('multi_selector', keys))).toEqual(['1', ''])
})

it('only restores the value of an item if it fits the current type, and names the others', () => {
  const file = '[{"url":"wxfile://store/1"}]'
  const restore = ([previousType, value, type]: string[]) => {
    const item = { ...items[0], type, label: '读数' } as CheckItem
    const draft = toDraft([{ ...item, type: previousType, selected: false } as CheckItem], { e___1: value })
    const { e___1, fieldValueList } = toValues([item], draft)
    return [e___1, fieldValueList.length, getLostLabels([item], draft, { e___1 }).join()]
  }
  const cases = [
    ['num_ipt', '3.5', 'num_ipt'],
    ['text_ipt', '异响', 'multi_text_ipt'],
    ['shot', file, 'file'],
    ['num_ipt', '3.5', 'text_ipt'],
    ['shot', file, 'text_ipt'],
    ['num_ipt', '', 'text_ipt'],
  ]
  expect(cases.map(restore)).toEqual([
    ['3.5', 1, ''],
    ['异响', 1, ''],
    [file, 1, ''],
    [undefined, 0, '读数'],
    [undefined, 0, '读数'],
    [undefined, 0, ''],
  ])
})

it('ignores local paths in the data of a linked record', () => {
  const linked = { ...items[0], type: 'association_attr' } as CheckItem
  const draft = toDraft([linked, items[1]], {
    e___1: '[{"url":"app://store/_doc/contacts.db"}]',
    e___2: '[{"url":"app://store/_doc/1.jpg"}]',
  })
  expect(getAddedPaths(draft)).toEqual(['app://store/_doc/1.jpg'])
})

it('adds the location of a photo to a draft', () => {
  const draft = toDraft(items, { e___1: 'as saved', e___2: '[{"url":"wxfile://store/1"},{"url":"/f/2"}]', goods_list: [] })
  const updated = updatePhotoOrigin(draft, 'wxfile://store/1', { time: 7 })
  const photos = '[{"url":"wxfile://store/1","shot":{"time":7}},{"url":"/f/2"}]'
  expect(updated.fieldValue).toMatchObject({ e___1: 'as saved', e___2: photos })
  expect(updated.fieldValueList.slice(0, 3)).toMatchObject([{ the_value: 'as saved' }, { the_value: photos }, { selected: false }])
  expect(updated.goodsList).toEqual([])
})

it('submits the stock IDs of parts, and 0 for missing numbers', () => {
  expect(toGoodsList([{ id: 7, stock_id: 7, resultId: 7, count: 2.5, goods: { selling_money: 86 } }, { id: 8 }] as never)).toEqual([
    { stock_id: 7, number: 2.5, sale_price: 86 },
    { stock_id: 8, number: 0, sale_price: 0 },
  ])
})
