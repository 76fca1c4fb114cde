import { apiPageMap } from '@/api/goodsSelector'
import { findStockNotZeroList, purchasePlanGoodsSelector, stockInList } from '@/api/selector'
import * as saleReturn from '@/api/saleReturnBill'
import * as stockOut from '@/api/stockOutBill'
import type { InitialState, Row, RowSource } from '@/components/selector/selectorTypes'
import { addFields, getContainsDisabled } from '@/components/selector/recordLines'
import { getWholePercent } from '@/utils/decimal'
import { Enums } from '@/enums'

type Find = RowSource<Row>['find']

const toGoodsRows = addFields(({ id, stock_total_num }) => ({ goods_id: id, stock_total_num: Number(stock_total_num) || 0 }))

/** Sources for documents whose goods come from a warehouse or another document, by `wareType`. */
const documentSources: Record<string, RowSource<Row>> = {
  else_ware_out_bill: {
    find: findStockNotZeroList,
    kind: 'paged',
    rowsOf: addFields(row => ({ stock_available_num: Number(row.stock_available_num) || 0, stock_num: Number(row.stock_num) || 0 })),
  },
  produce_bill: {
    find: stockOut.produceStockOutBillGoodSelector,
    kind: 'singlePage',
    rowsOf: addFields(row => ({ progress: getWholePercent(row.already_stock_out_num, row.need_stock_out_num) })),
  },
  purchase_order: {
    find: purchasePlanGoodsSelector,
    kind: 'paged',
    rowsOf: addFields(row => ({
      purchase_plan_item_id: row.id,
      selectId: `${row.id}-${row.goods_id}`,
      progress: getWholePercent(row.already_purchase_num, row.num),
    })),
  },
  purchase_return_bill: { find: stockInList, kind: 'paged' },
  sales_return_bill: { find: saleReturn.salesReturnGoodsSelector, kind: 'paged' },
}

/** Returns the parameters that depend on `wareType`. */
function getDocumentParams(initialState: InitialState, keyword: string): Row {
  switch (initialState.wareType) {
    case 'else_ware_out_bill': return { ware_id: initialState.wareId }
    case 'produce_bill': return { ware_id: initialState.wareId, produce_bill_id: initialState.produceBillId }
    case 'purchase_order': return { keyword, goods_keyword: '' }
    case 'purchase_return_bill': return {
      purchase_bill_id: initialState.purchase_bill_id,
      ware_id: initialState.wareId,
      purchase_return_bill_id: initialState.purchase_return_bill_id,
      customer_id: 0,
    }
    case 'sales_return_bill': return {
      out_ware_id: initialState.wareId,
      customer_contract_id: initialState.customer_contract_id,
      sale_return_bill_id: !keyword && initialState.sale_return_bill_id,
      bill_type: 4,
    }
    case 'purchase_order_goods': return { supplier_id: initialState.customerId, source: Enums.SOURCE.PURCHASE.v }
    case 'purchase_plan': return { source: Enums.SOURCE.PURCHASE.v }
    default: return {}
  }
}

export function getGoodsParams(initialState: InitialState, keyword: string, source: unknown): Row {
  return {
    goods_keyword: keyword,
    customer_id: initialState.customerId,
    contains_disabled: getContainsDisabled(initialState.isInDel),
    source,
    ...getDocumentParams(initialState, keyword),
  }
}

/**
 * Returns where to load the rows from: one of the `documentSources`, or the catalog, limited to goods that can be added
 * to the kind of document that `fromPage` names. Only the catalog can be filtered.
 */
export function getGoodsSource({ wareType }: InitialState, fromPage: string, filter: Row): RowSource<Row> | undefined {
  if (documentSources[wareType])
    return documentSources[wareType]
  const find: Find | undefined = Object.keys(apiPageMap).includes(fromPage) ? apiPageMap[fromPage as keyof typeof apiPageMap] : undefined
  return find && {
    find,
    kind: 'paged',
    // The filter can also contain a name. The text in the search bar replaces it.
    extra: (_, { keyword }) => keyword ? { ...filter, goods_keyword: keyword } : filter,
    rowsOf: wareType === 'purchase_plan'
      ? data => toGoodsRows(data).map(row => ({ ...row, disabled: !(row as Row).supplier }))
      : toGoodsRows,
  }
}

/**
 * Returns the key of a row. For "purchase_order", it contains the ID of the line, because purchase plans can contain
 * the same goods several times.
 */
export function getGoodsKey(row: Row, { wareType }: InitialState) {
  if (wareType === 'purchase_order')
    return row.selectId
  return ['else_ware_out_bill', 'sales_return_bill', 'produce_bill'].includes(wareType) ? row.goods_id ?? row.goods?.id : row.id
}

export function isLocked(row: Row, { wareType }: InitialState) {
  if (wareType === 'purchase_plan')
    return Boolean(row.disabled)
  return wareType === 'produce_bill' && (!Number(row.stock_total_num) || Number(row.is_exist_ware) !== Enums.BOOL.YES.v)
}
