import { contractGoodsSelector, stockOutGoodsSelector } from '@/api/contractSelector'
import { input, progress } from '@/components/filterPanel/items'
import type { Question, Source, Start } from '@/components/selector/selectorTypes'
import type { FilterItem } from '@/components/filterPanel/types'
import { orNone, prepared } from '@/components/selector/rows'
import type { Line, RecordLines } from '@/components/selector/rows'
import { Enums } from '@/enums'
import { term } from '@/state/terms'
import { wholePercent } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'
import { amount, codeAndSize, pictureOf, progressLine } from '../cardTexts'

type Row = Record<string, any>

export const isPurchase = ({ pageType }: Start) => pageType === 'purchaseOrder'

/** Returns a unique key. For purchases, it includes the goods, because a line can be purchased as several goods. */
export const lineKey = (row: Row, start: Start) => isPurchase(start) ? row.selectId : row.id

function contractLine(row: Row) {
  return {
    progress: wholePercent(row.put_into_produce_num, row.num),
    stockProgress: wholePercent(row.stock_out_num, row.num),
    purchaseProgress: wholePercent(row.purchase_num, row.num),
    num: parseFloatBySystem(row.num, 8),
    selectId: `${row.id}-${row.goods_id}`,
  }
}

function stockLine(row: Row) {
  const num = parseFloatBySystem(row.num, 8)
  const [stock_out_num, stock_available_num, stock_num] = [row.stock_out_num, row.stock_available_num, row.stock_num].map(value => Number(value) || 0)
  return {
    customer_contract_item_id: row.id,
    produce_type: row.goods?.produce_type,
    progress: wholePercent(row.stock_out_num, row.num),
    num,
    stock_out_num,
    stock_available_num,
    stock_num,
    customer_contract_item: { num, stock_out_num },
  }
}

export function lineSource(start: Start): Source<Row> {
  if (start.isStock)
    return { find: stockOutGoodsSelector, kind: 'paged', rowsOf: prepared(stockLine), extra: ({ ware_id }) => ({ ware_id }) }
  return {
    find: contractGoodsSelector,
    kind: 'paged',
    rowsOf: prepared(contractLine),
    extra: ({ supplier_id }, { filter }: Question) => isPurchase(start) ? { ...filter, supplier_id } : {},
  }
}

/** Documents that only take goods from one source. It overrides the source that the user has selected. */
const fixedSources: Record<string, number | undefined> = {
  outsourcing_bill: Enums.SOURCE.OUTSOURCING.v,
  purchaseOrder: Enums.SOURCE.PURCHASE.v,
}

export function lineParams({ pageType = '' }: Start, contractId: string, range: number | string) {
  return { customer_contract_id: pageType === 'contract' && contractId, goods_source: fixedSources[pageType] ?? range }
}

export function purchaseFilter(): FilterItem[] {
  return [
    input('customer.name', 'customer_name'),
    input('goods.name&&名', 'goods_keyword'),
    input('合同编号', 'code'),
    input('业务员', 'create_user_name'),
    progress('投产进度', 'produce_schedule'),
    progress('出库进度', 'out_bill_complete'),
    progress('采购进度', 'purchase_progress_completed'),
  ]
}

function stockLines({ customer_contract: contract, ...row }: Row): Line[] {
  const { name, mobile } = contract?.linkman ?? {}
  return [
    ['客户:', contract?.customer?.name],
    ['联系人:', `${orNone(name)}${mobile ? `/${mobile}` : ''}`],
    ['地址:', contract?.full_address],
    ['可用库存数量:', amount(row.stock_available_num)],
    ['占用库存数量:', amount(row.stock_num)],
    progressLine('出库进度:', row.progress, row.stock_out_num, row.num),
  ]
}

function progressLines(row: Row, start: Start): Line[] {
  return [
    [`${term('goods.name')}来源:`, row.goods?.source_name],
    ['销售数量:', amount(row.num)],
    progressLine('投产进度:', row.progress, row.put_into_produce_num, row.num),
    progressLine('出库进度:', row.stockProgress, row.stock_out_num, row.num),
    ...isPurchase(start) ? [progressLine('采购进度:', row.purchaseProgress, row.purchase_num, row.num)] : [],
  ]
}

export function describeLine(row: Row, start: Start): RecordLines {
  const contract = row.customer_contract
  const isForBill = start.pageType === 'produce_bill'
  return {
    title: row.goods?.name,
    lines: [
      ...isForBill || isPurchase(start) ? [['合同编号:', contract?.code] as Line] : [],
      ...isForBill && !start.isStock ? [['合同日期:', contract?.created_at?.slice(0, 16)] as Line] : [],
      ['编号/规格:', codeAndSize(row.goods)],
      ...start.isStock ? stockLines(row) : progressLines(row, start),
      ...isForBill ? [{ label: '业务员:', user: contract?.create_user }] : [],
    ],
    ...pictureOf(row.goods),
  }
}
