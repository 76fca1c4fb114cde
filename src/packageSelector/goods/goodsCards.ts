import { disabledTag } from '@/components/selector/rows'
import { isDisabled } from '@/utils/records'
import type { RecordLines } from '@/components/selector/rows'
import { Enums } from '@/enums'
import { $auth } from '@/state/rights'
import { term } from '@/state/terms'
import type { Numeric } from '@/utils/decimal'
import { amount, pictureOf, progressLine, sizeAndCode } from '../cardTexts'

type Row = Record<string, any>
type Card = Omit<RecordLines, 'title' | 'picture'>

const { PRODUCE, OUTSOURCING, PURCHASE } = Enums.SOURCE

/** Tag color of a goods source. */
const sourceTypeColorFormat: Record<number, string> = {
  [PRODUCE.v]: Enums.TAG_COLOR.ORANGE.v,
  [OUTSOURCING.v]: Enums.TAG_COLOR.GRAY.v,
  [PURCHASE.v]: Enums.TAG_COLOR.BLUE.v,
}

const amountOrNone = (value: Numeric) => value ? amount(value) : ''
const sourceTag = (goods: Row) => goods.source_name ? [{ text: goods.source_name, color: sourceTypeColorFormat[goods.source] }] : []
const offTag = (goods: Row) => isDisabled(goods) ? [disabledTag] : []

function price({ unit_price }: Row, goods: Row): [string, string][] {
  return $auth('ware.costMoneyView') ? [['单价:', `${amount(unit_price)}元/${goods.unit?.name || '个'}`]] : []
}

type Layout = (row: Row, goods: Row) => Card

const layouts: Record<string, Layout | undefined> = {
  purchase_plan: row => ({
    tags: offTag(row),
    lines: [['规格/编号:', sizeAndCode(row)], ['供应商:', row.supplier_names], ['库存:', amountOrNone(row.stock_total_num)], [`${term('goods.name')}来源:`, row.source_name]],
  }),
  purchase_order: (row, goods) => ({
    tags: offTag(goods),
    lines: [
      ['计划编号:', row.purchase_plan?.code],
      ['计划名称:', row.purchase_plan?.name],
      ['规格/编号:', sizeAndCode(goods)],
      ['供应商:', row.supplier?.name],
      ['类别:', goods.category_path_names],
      ['数量:', amount(row.num)],
      ...price(row, goods),
      ['库存:', amount(row.stock_total_num)],
      progressLine('采购进度:', row.progress, row.already_purchase_num, row.num),
    ],
  }),
  produce_bill: (row, goods) => ({
    tags: offTag(goods),
    lines: [['规格/编号:', sizeAndCode(goods)], ['库存:', amountOrNone(row.stock_total_num)], progressLine('出库进度:', row.progress, row.already_stock_out_num, row.need_stock_out_num)],
  }),
  purchase_return_bill: (row, goods) => ({
    tags: sourceTag(goods),
    lines: [['编号:', goods.code], ['规格:', goods.standard], ['库存数量:', amount(row.stock_total_num)]],
  }),
  sales_return_bill: (_, goods) => ({ tags: sourceTag(goods), lines: [['编号:', goods.code], ['规格:', goods.standard]] }),
  else_ware_out_bill: (row, goods) => ({
    tags: offTag(goods),
    lines: [[`${term('goods.name')}规格/编号:`, sizeAndCode(goods)], ['当前库存数量:', String(row.stock_num || 0)], ['可用库存数量:', String(row.stock_available_num || 0)]],
  }),
}

function goodsLayout(row: Row): Card {
  return {
    tags: [...offTag(row), ...sourceTag(row)],
    lines: [['编号:', row.code], ['规格:', row.standard], ['库存数量:', amount(row.stock_total_num)]],
  }
}

/** Returns the card of a goods item, or of a document line. */
export function describeGoods(row: Row, wareType?: string): RecordLines {
  const layout = layouts[wareType ?? '']
  const goods: Row = layout && wareType !== 'purchase_plan' ? row.goods ?? {} : row
  return {
    ...(layout ?? goodsLayout)(row, goods),
    title: goods.name,
    ...pictureOf(goods),
  }
}
