import { formatAmount } from '@/components/record/pricedLine'
import { disabledTag } from '@/components/selector/recordLines'
import { isDisabled } from '@/utils/records'
import type { RecordLines } from '@/components/selector/recordLines'
import type { Row } from '@/components/selector/selectorTypes'
import { Enums } from '@/enums'
import { $auth } from '@/state/permissions'
import { term } from '@/state/terms'
import type { Numeric } from '@/utils/decimal'
import { createProgressLine, formatStandardAndCode, getGoodsImage } from '../cardTexts'

type Card = Omit<RecordLines, 'title' | 'image'>

const { PRODUCE, OUTSOURCING, PURCHASE } = Enums.SOURCE

const sourceTagColors: Record<number, string> = {
  [PRODUCE.v]: Enums.TAG_COLOR.ORANGE.v,
  [OUTSOURCING.v]: Enums.TAG_COLOR.GRAY.v,
  [PURCHASE.v]: Enums.TAG_COLOR.BLUE.v,
}

const formatOptionalAmount = (value: Numeric) => value ? formatAmount(value) : ''
const getSourceTags = (goods: Row) => goods.source_name ? [{ text: goods.source_name, color: sourceTagColors[goods.source] }] : []
const getDisabledTags = (goods: Row) => isDisabled(goods) ? [disabledTag] : []

function getPriceLines({ unit_price }: Row, goods: Row): [string, string][] {
  return $auth('ware.costMoneyView') ? [['单价:', `${formatAmount(unit_price)}元/${goods.unit?.name || '个'}`]] : []
}

type Layout = (row: Row, goods: Row) => Card

/** Card layouts by `wareType`. For "purchase_plan" the row itself is the goods record, otherwise it contains one. */
const layouts: Record<string, Layout | undefined> = {
  purchase_plan: row => ({
    tags: getDisabledTags(row),
    lines: [
      ['规格/编号:', formatStandardAndCode(row)],
      ['供应商:', row.supplier_names],
      ['库存:', formatOptionalAmount(row.stock_total_num)],
      [`${term('goods.name')}来源:`, row.source_name],
    ],
  }),
  purchase_order: (row, goods) => ({
    tags: getDisabledTags(goods),
    lines: [
      ['计划编号:', row.purchase_plan?.code],
      ['计划名称:', row.purchase_plan?.name],
      ['规格/编号:', formatStandardAndCode(goods)],
      ['供应商:', row.supplier?.name],
      ['类别:', goods.category_path_names],
      ['数量:', formatAmount(row.num)],
      ...getPriceLines(row, goods),
      ['库存:', formatAmount(row.stock_total_num)],
      createProgressLine('采购进度:', row.progress, row.already_purchase_num, row.num),
    ],
  }),
  produce_bill: (row, goods) => ({
    tags: getDisabledTags(goods),
    lines: [
      ['规格/编号:', formatStandardAndCode(goods)],
      ['库存:', formatOptionalAmount(row.stock_total_num)],
      createProgressLine('出库进度:', row.progress, row.already_stock_out_num, row.need_stock_out_num),
    ],
  }),
  purchase_return_bill: (row, goods) => ({
    tags: getSourceTags(goods),
    lines: [['编号:', goods.code], ['规格:', goods.standard], ['库存数量:', formatAmount(row.stock_total_num)]],
  }),
  sales_return_bill: (_, goods) => ({ tags: getSourceTags(goods), lines: [['编号:', goods.code], ['规格:', goods.standard]] }),
  else_ware_out_bill: (row, goods) => ({
    tags: getDisabledTags(goods),
    lines: [
      [`${term('goods.name')}规格/编号:`, formatStandardAndCode(goods)],
      ['当前库存数量:', String(row.stock_num || 0)],
      ['可用库存数量:', String(row.stock_available_num || 0)],
    ],
  }),
}

function layoutGoods(row: Row): Card {
  return {
    tags: [...getDisabledTags(row), ...getSourceTags(row)],
    lines: [['编号:', row.code], ['规格:', row.standard], ['库存数量:', formatAmount(row.stock_total_num)]],
  }
}

/** Returns the card of a row, which is a goods item or contains one. */
export function describeGoods(row: Row, wareType?: string): RecordLines {
  const layout = layouts[wareType ?? '']
  const goods: Row = layout && wareType !== 'purchase_plan' ? row.goods ?? {} : row
  return {
    ...(layout ?? layoutGoods)(row, goods),
    title: goods.name,
    ...getGoodsImage(goods),
  }
}
