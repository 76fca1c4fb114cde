import { expect, it } from 'vitest'
import type { CheckItem } from '@/types/common'
import { pagesFor, toDraft, toGoodsList, toValues, withFiles } from './sheet'

const items = Array.from({ length: 25 }, (_, at) => ({ name: `e___${at + 1}`, type: at === 1 ? 'shot' : 'text_ipt', selected: at !== 2 }) as CheckItem)

it('draws as many pages again as a draft has filled', () => {
  const draftOf = (count: number) => toDraft(items.slice(0, count), { e___1: 'a' })
  expect([undefined, draftOf(10), draftOf(11), draftOf(25)].map(draft => pagesFor(items, draft))).toEqual([1, 1, 2, 3])
  // The content has been shortened since.
  expect(pagesFor(items.slice(0, 12), draftOf(25))).toBe(2)
})

it('sends the linked record of a draft, also of an older one that does not know its name', () => {
  const linked = { ...items[0], type: 'association_object' } as CheckItem
  const named = { id: 21, label: '3 号桥式起重机' }
  expect(toValues([linked], toDraft([linked], { e___1: named })).e___1).toEqual(named)
  expect(toValues([linked], toDraft([linked], { e___1: 21 })).e___1).toEqual({ id: 21, label: '21' })
  expect(toValues([linked], toDraft([linked], { e___1: '' })).e___1).toBe('')
})

it('takes nothing but newer files into a draft', () => {
  const draft = toDraft(items, { e___1: 'as saved', e___2: '[{"url":"wxfile://store/1"}]', goods_list: [] })
  const renewed = withFiles(draft, { e___1: 'typed since', e___2: '[{"url":"/f/1"}]' })
  expect(renewed.fieldValue).toMatchObject({ e___1: 'as saved', e___2: '[{"url":"/f/1"}]' })
  expect(renewed.fieldValueList.slice(0, 3)).toMatchObject([{ the_value: 'as saved' }, { the_value: '[{"url":"/f/1"}]' }, { selected: false }])
  expect(renewed.goodsList).toEqual([])
})

it('names a part by its stock row, and what is missing as 0', () => {
  expect(toGoodsList([{ id: 7, stock_id: 7, resultId: 7, count: 2.5, goods: { selling_money: 86 } }, { id: 8 }] as never)).toEqual([
    { stock_id: 7, number: 2.5, sale_price: 86 },
    { stock_id: 8, number: 0, sale_price: 0 },
  ])
})
