import { describe, expect, it } from 'vitest'
import { describeLine, getLineKey, getLineParams, getLineSource } from './contractLines'

describe('goods lines of contracts', () => {
  const searchInput = { keyword: '', filter: { out_bill_complete: 2 }, isInitialSearch: true }

  it.each([
    [{ pageType: 'contract' }, { customer_contract_id: '57', goods_source: 1 }, {}],
    [{ pageType: 'outsourcing_bill' }, { customer_contract_id: false, goods_source: 2 }, {}],
    [{ pageType: 'purchaseOrder', supplier_id: 4 }, { customer_contract_id: false, goods_source: 3 }, { out_bill_complete: 2, supplier_id: 4 }],
    [{ pageType: 'purchaseOrder', supplier_id: 4, isStock: true, ware_id: 8 }, { customer_contract_id: false, goods_source: 3 }, { ware_id: 8 }],
  ])('returns the request parameters for %o', (initialState, params, extra) => {
    expect(getLineParams(initialState, '57', 1)).toEqual(params)
    expect(getLineSource(initialState).extra!(initialState, searchInput)).toEqual(extra)
  })

  it('returns a key for each kind of line', () => {
    const getKey = (initialState: object) =>
      getLineKey(getLineSource(initialState).rowsOf!([{ id: 12, goods_id: 34 }], initialState)[0], initialState)
    expect([{}, { pageType: 'purchaseOrder' }, { pageType: 'purchaseOrder', isStock: true }].map(getKey)).toEqual([12, '12-34', 12])
  })

  it('calculates the progress of a line', () => {
    const initialState = { pageType: 'purchaseOrder' }
    const [row] = getLineSource(initialState).rowsOf!(
      [{ id: 12, goods_id: 34, num: '10.000000009', put_into_produce_num: 3, stock_out_num: '10.000000009', purchase_num: null }],
      initialState,
    )
    expect(row).toMatchObject({ selectId: '12-34', num: 10, progress: 29, stockProgress: 100, purchaseProgress: 0 })
    expect(describeLine(row, initialState).lines).toContainEqual({ label: '采购进度:', progress: [0, '0', '10'] })
  })
})
