import type { NamedOption } from '@/types/common'
import type { GoodsRecord } from '@/types/device'
import type { Goods } from '@/types/goods'
import { multiply, toDecimal } from '@/utils/decimal'

/** Spare part in a form, selected from the stock or loaded from a stored receipt. */
export interface PartPickRow {
  id: number
  /** ID of the stock record that the part is taken from. */
  stock_id: number
  /** Same as `stock_id`. The selector uses it to find the selected rows. */
  resultId: number
  goods?: Goods | null
  ware?: NamedOption | null
  /** Name of the warehouse. Only set for stored parts, others have `ware`. */
  out_ware_name?: string
  count: number
  /** `count` as the user has typed it, for example "0." or an empty text. */
  count_str?: string | number
  total_money?: number
}

export const minCount = 0.01

/** Converts the parts of a stored receipt for the form. They keep their price, even if the catalog has a new one. */
export function toPartLines(records: GoodsRecord[] = []): PartPickRow[] {
  return records.map(({ sale_price, ...record }) => ({
    ...record,
    goods: { ...record.goods!, selling_money: sale_price ?? record.goods?.selling_money },
    count: Number(record.number) || 0,
    resultId: record.stock_id,
  }))
}

/** Returns the line with a new count and total price. An empty or zero count becomes `minCount`. */
export function updateCount(line: PartPickRow, input: string): PartPickRow {
  const count = Number(input) || minCount
  const total_money = toDecimal(multiply(count, line.goods?.selling_money)).round(4).toNumber()
  return { ...line, count, count_str: input, total_money }
}
