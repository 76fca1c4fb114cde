import { beforeEach, describe, expect, it, vi } from 'vitest'
import { removeUnselected } from './removeUnselected'
import { getStepProgress } from './stepProgress'
import { contractFormFolders, openFormOrReturn } from './tappedLine'
import { toBomLine, toTemplateLine } from './lineGroups'
import { getBillParam } from './stockBills'

describe('tapped goods line', () => {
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
  ])('opens the form for a new order if the pageType is %s', (pageType, url) => {
    expect(openFormOrReturn(pageType, { item, key: 5, more: { user: { id: 3 } } }, contractFormFolders)).toBeUndefined()
    expect(navigateTo.mock.lastCall![0].url).toBe(url)
    expect(emit.mock.calls).toEqual([['channelContract', { value: 57, valueStr: 'HT57', item, user: { id: 3 } }]])
  })

  it('returns the contract of the line if the pageType has no form, or the line itself if it has no contract', () => {
    expect(openFormOrReturn('', { item, key: 5, valueStr: 'HT57 / 周工' })).toEqual({ value: 57, valueStr: 'HT57 / 周工', item })
    // Only goods of contract lines can be outsourced, so the default folders have no form for this pageType.
    expect(openFormOrReturn('outsourcing_bill', { item, key: 5 })).toEqual({ value: 57, valueStr: 'HT57', item })
    const itemWithoutContract = { id: 5, name: '主轴' }
    expect(openFormOrReturn('', { item: itemWithoutContract, key: 5, valueStr: '' }))
      .toEqual({ value: 5, valueStr: '主轴', item: itemWithoutContract })
    expect(navigateTo).not.toHaveBeenCalled()
  })
})

it('returns lines with the quantity for several sets and the extension field values, without changing the original lines', () => {
  const fieldValueList = [
    { field_name: 'e___1', the_key: 3, the_value: '红', field: { type: 'selector' } },
    { field_name: 'e___2', the_value: '木箱', field: { type: 'text_ipt' } },
  ]
  expect(toBomLine({ goods_id: 1, num: '2.5', fieldValueList }, 3))
    .toMatchObject({ goods_id: 1, num: 7.5, setNum: 3, e___1: 3, e___2: '木箱' })
  const line = { num: 2, goods: { id: 1, fieldValueList } }
  toTemplateLine(line, 3)
  expect(toTemplateLine(line, 2)).toMatchObject({ num: 4, setNum: 2, goods: { id: 1, e___1: 3 } })
  expect(line).toEqual({ num: 2, goods: { id: 1, fieldValueList } })
})

it.each([
  [{ valid_num: 3, ratio: 0.5, num: 10 }, { numberRatio: 5, progress: 60 }],
  [{ valid_num: '7', ratio: '0.5', num: '10' }, { numberRatio: 5, progress: 140 }],
  [{ valid_num: 2, num: 3 }, { valid_num: 2, numberRatio: 0, progress: 0 }],
])('calculates the planned quantity and progress of the production step %o', (row, expected) => {
  expect(getStepProgress(row)).toMatchObject(expected)
})

it('returns the order ID under the key for the type of the order, even if the type is a string', () => {
  expect(['1', 2, undefined].map(type => getBillParam(type, 9))).toEqual([{ produce_bill_id: 9 }, { outsource_produce_bill_id: 9 }, {}])
})

it('removes records that are not selected', () => {
  expect(removeUnselected({ value: ['3'], resultItems: [{ id: 3 }, { id: 4 }] }).resultItems).toEqual([{ id: 3 }])
  expect(removeUnselected({ resultItems: [{ id: 3 }] }).resultItems).toEqual([])
})
