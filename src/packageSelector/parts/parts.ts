import { radio } from '@/components/filterPanel/items'
import { formatAmount } from '@/components/record/pricedLine'
import type { Line, RecordLines } from '@/components/selector/recordLines'
import type { Row } from '@/components/selector/selectorTypes'
import { Enums } from '@/enums'
import { read } from '@/host/storage'
import { getPartPrice } from './lineTotals'

export const createPartFilter = () => [radio('库存', 'has_stock', ['只看有库存'])]

/** Whether the enterprise manages its stock in batches. */
export const hasBatches = () => Number((read('enterprise') as Row | undefined)?.enable_batch) === Enums.BOOL.YES.v

function getStockLines(row: Row): Line[] {
  return [
    ['当前库存：', formatAmount(row.stock_num)],
    ['可用库存：', formatAmount(row.stock_available_num)],
  ]
}

export function describePart(row: Row, from: string): RecordLines {
  const goods = row.goods ?? row
  const category = goods.category_path_names || row.category_path_names
  return {
    title: goods.name,
    tags: category ? [{ text: category, color: Enums.TAG_COLOR.GREEN.v }] : [],
    lines: [
      ['规格：', goods.standard, row.ware && { text: row.ware.name, color: Enums.TAG_COLOR.BLUE.v }],
      ...from === 'node' ? [] : getStockLines(row),
      ['编号：', goods.code],
      ['单价：', `${formatAmount(getPartPrice(row))}元${goods.unit?.name ? `/${goods.unit.name}` : ''}`],
    ],
  }
}
