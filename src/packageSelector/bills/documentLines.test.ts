import { beforeEach, describe, expect, it, vi } from 'vitest'
import { storedRange, useDataRange } from '@/components/selector/dataRange'
import { write } from '@/host/storage'
import { chosenOnly } from './chosenOnly'
import { describeLine, lineParams, lineSource } from '../contracts/contractLines'
import { withPlan } from './crafts'
import { beginOrAnswer, contractCreations } from './establish'
import { toBomLine, toTemplateLine } from './lineGroups'
import { billIdOf } from './stockBills'

describe('a tapped line', () => {
  const emit = vi.fn()
  const navigateTo = vi.fn(({ success, complete }: any) => {
    success({ eventChannel: { emit } })
    complete()
  })
  beforeEach(() => {
    Object.assign(uni, { navigateTo })
    emit.mockReset()
    navigateTo.mockClear()
  })
  const item = { id: 5, name: '主轴', customer_contract: { id: 57, code: 'HT57' } }

  it.each([
    ['contract', '/packageProduce/produceBill/Establish?type=2'],
    ['produce_bill', '/packageProduce/produceBill/Establish?type=2'],
    ['outsourcing_bill', '/packageProduce/outsourcingBill/Establish?type=2'],
  ])('begins a bill for %s', (pageType, url) => {
    expect(beginOrAnswer(pageType, { item, key: 5, more: { user: { id: 3 } } }, contractCreations)).toBeUndefined()
    expect(navigateTo.mock.lastCall![0].url).toBe(url)
    expect(emit.mock.calls).toEqual([['channelContract', { value: 57, valueStr: 'HT57', item, user: { id: 3 } }]])
  })

  it('is answered elsewhere by its contract, or by itself when it has none', () => {
    expect(beginOrAnswer('', { item, key: 5, valueStr: 'HT57 / 周工' })).toEqual({ value: 57, valueStr: 'HT57 / 周工', item })
    expect(beginOrAnswer('outsourcing_bill', { item, key: 5 })).toEqual({ value: 57, valueStr: 'HT57', item })
    const lone = { id: 5, name: '主轴' }
    expect(beginOrAnswer('', { item: lone, key: 5, valueStr: '' })).toEqual({ value: 5, valueStr: '主轴', item: lone })
    expect(navigateTo).not.toHaveBeenCalled()
  })
})

describe('the lines of contracts', () => {
  const first = { keyword: '', filter: { out_bill_complete: 2 }, isFirst: true }

  it.each([
    [{ pageType: 'contract' }, { customer_contract_id: '57', goods_source: 1 }, {}],
    [{ pageType: 'outsourcing_bill' }, { customer_contract_id: false, goods_source: 2 }, {}],
    [{ pageType: 'purchaseOrder', supplier_id: 4 }, { customer_contract_id: false, goods_source: 3 }, { out_bill_complete: 2, supplier_id: 4 }],
    [{ pageType: 'purchaseOrder', supplier_id: 4, isStock: true, ware_id: 8 }, { customer_contract_id: false, goods_source: 3 }, { ware_id: 8 }],
  ])('are asked for by %o', (start, params, extra) => {
    expect(lineParams(start, '57', 1)).toEqual(params)
    expect(lineSource(start).extra!(start, first)).toEqual(extra)
  })

  it('say how far they are', () => {
    const start = { pageType: 'purchaseOrder' }
    const [row] = lineSource(start).rowsOf!([{ id: 12, goods_id: 34, num: '10.000000009', put_into_produce_num: 3, stock_out_num: '10.000000009', purchase_num: null }], start)
    expect(row).toMatchObject({ selectId: '12-34', num: 10, progress: 29, stockProgress: 100, purchaseProgress: 0 })
    expect(describeLine(row, start).lines).toContainEqual({ label: '采购进度:', progress: [0, '0', '10'] })
  })
})

it('keeps a range of goods in the form of its page, and leaves the other form alone', () => {
  write('a', { dataRange: 2 })
  write('b', 3)
  expect([storedRange('a'), storedRange('a', true), storedRange('b'), storedRange('b', true)]).toEqual(['', 2, 3, ''])
  write('user', { id: 1 })
  const { choose, restore, range } = useDataRange(true)
  restore('user')
  choose(1)
  expect([range.value, storedRange('user', true)]).toEqual([1, ''])
  restore('b')
  choose(1)
  expect([storedRange('b'), storedRange('b', true)]).toEqual(['', 1])
})

it('multiplies the lines of a group, with the fields of the enterprise, and leaves the group as it is', () => {
  const fieldValueList = [
    { field_name: 'e___1', the_key: 3, the_value: '红', field: { type: 'selector' } },
    { field_name: 'e___2', the_value: '木箱', field: { type: 'text_ipt' } },
  ]
  expect(toBomLine({ goods_id: 1, num: '2.5', fieldValueList }, 3)).toMatchObject({ goods_id: 1, num: 7.5, setNum: 3, e___1: 3, e___2: '木箱' })
  const line = { num: 2, goods: { id: 1, fieldValueList } }
  toTemplateLine(line, 3)
  expect(toTemplateLine(line, 2)).toMatchObject({ num: 4, setNum: 2, goods: { id: 1, e___1: 3 } })
  expect(line).toEqual({ num: 2, goods: { id: 1, fieldValueList } })
})

it.each([
  [{ valid_num: 3, ratio: 0.5, num: 10 }, { numberRatio: 5, progress: 60 }],
  [{ valid_num: '7', ratio: '0.5', num: '10' }, { numberRatio: 5, progress: 140 }],
  [{ valid_num: 2, num: 3 }, { valid_num: 2, numberRatio: 0, progress: 0 }],
])('plans the craft %o', (row, planned) => {
  expect(withPlan(row)).toMatchObject(planned)
})

it('names a bill by its type, which may be a text', () => {
  expect(['1', 2, undefined].map(type => billIdOf(type, 9))).toEqual([{ produce_bill_id: 9 }, { outsource_produce_bill_id: 9 }, {}])
})

it('takes over only the records that are chosen', () => {
  expect(chosenOnly({ value: ['3'], resultItems: [{ id: 3 }, { id: 4 }] }).resultItems).toEqual([{ id: 3 }])
  expect(chosenOnly({ resultItems: [{ id: 3 }] }).resultItems).toEqual([])
})
