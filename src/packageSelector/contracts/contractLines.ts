import { contractGoodsSelector, stockOutGoodsSelector } from '@/api/contractSelector'
import { completionStatus, input } from '@/components/filterPanel/items'
import type { InitialState, Row, RowSource, SearchInput } from '@/components/selector/selectorTypes'
import type { FilterItem } from '@/components/filterPanel/types'
import { formatAmount } from '@/components/record/pricedLine'
import { addFields, textOrNone } from '@/components/selector/recordLines'
import type { Line, RecordLines } from '@/components/selector/recordLines'
import { Enums } from '@/enums'
import { term } from '@/state/terms'
import { getWholePercent } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'
import { createProgressLine, formatCodeAndStandard, getGoodsImage } from '../cardTexts'

export const isPurchase = ({ pageType }: InitialState) => pageType === 'purchaseOrder'

/** Returns the key of a line. Pages for purchases expect keys that also contain the ID of the goods. */
export const getLineKey = (row: Row, initialState: InitialState) => isPurchase(initialState) ? row.selectId ?? row.id : row.id

function getProgressFields(row: Row) {
  return {
    progress: getWholePercent(row.put_into_produce_num, row.num),
    stockProgress: getWholePercent(row.stock_out_num, row.num),
    purchaseProgress: getWholePercent(row.purchase_num, row.num),
    num: parseFloatBySystem(row.num, 8),
    selectId: `${row.id}-${row.goods_id}`,
  }
}

function getStockFields(row: Row) {
  const num = parseFloatBySystem(row.num, 8)
  const [stock_out_num, stock_available_num, stock_num] = [row.stock_out_num, row.stock_available_num, row.stock_num]
    .map(value => Number(value) || 0)
  return {
    customer_contract_item_id: row.id,
    produce_type: row.goods?.produce_type,
    progress: getWholePercent(row.stock_out_num, row.num),
    num,
    stock_out_num,
    stock_available_num,
    stock_num,
    customer_contract_item: { num, stock_out_num },
  }
}

export function getLineSource(initialState: InitialState): RowSource<Row> {
  if (initialState.isStock)
    return { find: stockOutGoodsSelector, kind: 'paged', rowsOf: addFields(getStockFields), extra: ({ ware_id }) => ({ ware_id }) }
  return {
    find: contractGoodsSelector,
    kind: 'paged',
    rowsOf: addFields(getProgressFields),
    extra: ({ supplier_id }, { filter }: SearchInput) => isPurchase(initialState) ? { ...filter, supplier_id } : {},
  }
}

/** Goods sources by `pageType`, for documents that only allow one. The user's selection is then ignored. */
const fixedSources: Record<string, number | undefined> = {
  outsourcing_bill: Enums.SOURCE.OUTSOURCING.v,
  purchaseOrder: Enums.SOURCE.PURCHASE.v,
}

export function getLineParams({ pageType = '' }: InitialState, contractId: string, selectedSource: number | string) {
  return { customer_contract_id: pageType === 'contract' && contractId, goods_source: fixedSources[pageType] ?? selectedSource }
}

export function createPurchaseFilter(): FilterItem[] {
  return [
    input('customer.name', 'customer_name'),
    input('goods.name&&名', 'goods_keyword'),
    input('合同编号', 'code'),
    input('业务员', 'create_user_name'),
    completionStatus('投产进度', 'produce_schedule'),
    completionStatus('出库进度', 'out_bill_complete'),
    completionStatus('采购进度', 'purchase_progress_completed'),
  ]
}

function getStockLines({ customer_contract: contract, ...row }: Row): Line[] {
  const { name, mobile } = contract?.linkman ?? {}
  return [
    ['客户:', contract?.customer?.name],
    ['联系人:', `${textOrNone(name)}${mobile ? `/${mobile}` : ''}`],
    ['地址:', contract?.full_address],
    ['可用库存数量:', formatAmount(row.stock_available_num)],
    ['占用库存数量:', formatAmount(row.stock_num)],
    createProgressLine('出库进度:', row.progress, row.stock_out_num, row.num),
  ]
}

function getProgressLines(row: Row, initialState: InitialState): Line[] {
  return [
    [`${term('goods.name')}来源:`, row.goods?.source_name],
    ['销售数量:', formatAmount(row.num)],
    createProgressLine('投产进度:', row.progress, row.put_into_produce_num, row.num),
    createProgressLine('出库进度:', row.stockProgress, row.stock_out_num, row.num),
    ...isPurchase(initialState) ? [createProgressLine('采购进度:', row.purchaseProgress, row.purchase_num, row.num)] : [],
  ]
}

export function describeLine(row: Row, initialState: InitialState): RecordLines {
  const contract = row.customer_contract
  const isForProduction = initialState.pageType === 'produce_bill'
  return {
    title: row.goods?.name,
    lines: [
      ...isForProduction || isPurchase(initialState) ? [['合同编号:', contract?.code] as Line] : [],
      ...isForProduction && !initialState.isStock ? [['合同日期:', contract?.created_at?.slice(0, 16)] as Line] : [],
      ['编号/规格:', formatCodeAndStandard(row.goods)],
      ...initialState.isStock ? getStockLines(row) : getProgressLines(row, initialState),
      ...isForProduction ? [{ label: '业务员:', user: contract?.create_user }] : [],
    ],
    ...getGoodsImage(row.goods),
  }
}
