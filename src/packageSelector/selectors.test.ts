import { describe, expect, it } from 'vitest'
import { toNamedRecord } from './associationObjects'
import { getGoodsKey, getGoodsParams, isLocked } from './goods/goodsSources'
import { toPartLine, toServiceLine } from './parts/lineTotals'

describe('name of a linked record', () => {
  it.each([
    ['customer', { id: 9, code: 'C01', name: '甲公司', mobile: '1' }, 'C01 | 甲公司'],
    ['customer', { id: 9, name: '甲公司', code: 'C01' }, '甲公司 | C01'],
    ['customer', { id: 9, name: '甲公司', code: '' }, '甲公司'],
    ['customer_contract', { id: 1, code: 'HT1', customer: null }, 'HT1 | '],
    ['single', { id: 1, code: 'S1', goods: { name: '机床' } }, 'S1 | 机床'],
    ['unknown', { id: 1, name: '甲' }, ''],
  ])('joins the name fields of the %s %o', (module, record, labelName) => {
    expect(toNamedRecord(module, record)).toMatchObject({ id: record.id, labelName })
  })
})

it('calculates exact totals of services and spare parts, with a default quantity of 1', () => {
  expect(toServiceLine({ resultId: 4, sale_price: 0.1, number: 3 })).toMatchObject({ service_id: 4, number: 3, total_money: 0.3 })
  expect(toServiceLine({ resultId: 4, sale_price: 12.5, number: 0 })).toMatchObject({ number: 1, total_money: 12.5 })
  expect(toPartLine({ resultId: 5, selling_money: 9, goods: { selling_money: 0.7 }, count: 1.5 }))
    .toMatchObject({ stock_id: 5, count: 1.5, total_money: 1.05 })
  expect(toPartLine({ resultId: 5, selling_money: 9 })).toMatchObject({ count: 1, total_money: 9 })
})

describe('goods lines of a document', () => {
  it('returns the request parameters for each kind of document', () => {
    const sales = { wareType: 'sales_return_bill', sale_return_bill_id: 7, wareId: 2 }
    expect(getGoodsParams(sales, '', '')).toMatchObject({ sale_return_bill_id: 7, out_ware_id: 2, bill_type: 4 })
    expect(getGoodsParams(sales, '刀', '').sale_return_bill_id).toBe(false)
    expect(getGoodsParams({ wareType: 'purchase_order' }, '刀', 1)).toMatchObject({ keyword: '刀', goods_keyword: '' })
    expect(getGoodsParams({ wareType: 'purchase_plan' }, '', 1).source).toBe(3)
  })

  it('returns the key of a row for each kind of document', () => {
    const line = { id: 12, goods_id: 345, selectId: '12-345' }
    expect(['purchase_order', 'produce_bill', undefined].map(wareType => getGoodsKey(line, { wareType }))).toEqual(['12-345', 345, 12])
  })

  it('locks materials that are out of stock', () => {
    expect(isLocked({ stock_total_num: 0, is_exist_ware: 1 }, { wareType: 'produce_bill' })).toBe(true)
    expect(isLocked({ stock_total_num: '3', is_exist_ware: '1' }, { wareType: 'produce_bill' })).toBe(false)
  })
})
