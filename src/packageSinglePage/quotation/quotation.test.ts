import { expect, it } from 'vitest'
import { getFlowQuotation, getRepairQuotation, getVisibleItems } from './quotation'

function line(number: number | string, sale_price: number | string, total_money: number | string = 0) {
  return { number, sale_price, total_money }
}

it('adds up the rounded services of a repair by mail, but the unrounded parts', () => {
  expect(getRepairQuotation({
    send_repair: { off_price: '0.5' },
    goods_record: [line(1, 10.00006, 10.00006)],
    service_record: [line(1, 5.00006, 5.00006)],
  })).toMatchObject({
    parts: [{ sale_price: 10.0001, total_money: 10.0001 }],
    partsMoney: 10.00006,
    servicesMoney: 5.0001,
    discount: 0.5,
    total: 14.50016,
  })
  expect(getRepairQuotation({})).toMatchObject({ parts: [], services: [], total: 0 })
})

it('calculates the total of each line of an order with a workflow', () => {
  expect(getFlowQuotation({ goods_list: [line('3', '0.1'), line(0, 9)], service_list: [line(2, 10.5)], off_price: '' })).toMatchObject({
    parts: [{ total_money: 0.3 }, { total_money: 0 }],
    services: [{ total_money: 21 }],
    total: 21.3,
  })
})

it('returns the enabled items of a quotation, sorted by their number', () => {
  const item = (name: string, order_number: number, is_enable: 1 | 2 = 1, is_system_definition: 1 | 2 = 1) => ({
    name,
    label: name,
    order_number,
    is_enable,
    is_system_definition,
  })
  const extension = { field_name: 'e___1', the_value: '三个月' }
  const items = [item('totalCost', 3), item('off_price', 2, 2), item('e___1', 1, 1, 2)]
  expect(getVisibleItems({ form_json: JSON.stringify(items), fieldValueList: [extension] as any }))
    .toMatchObject([{ name: 'e___1', extension }, { name: 'totalCost' }])
  expect(getVisibleItems({ form_json: '' })).toEqual([])
})
