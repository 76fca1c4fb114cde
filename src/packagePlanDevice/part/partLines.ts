import type { NamedOption } from '@/types/common'
import type { GoodsRecord } from '@/types/device'
import type { Goods } from '@/types/goods'
import { multiply, toDecimal } from '@/utils/decimal'

/** A spare part as a form edits it: chosen from the stock, or read back from an earlier receipt. */
export interface PartPickRow {
  id: number
  /** The stock row from which it is taken. */
  stock_id: number
  /** The same for the selector, which finds by it what was chosen before. */
  resultId: number
  goods?: Goods | null
  ware?: NamedOption | null
  /** The warehouse of a recorded line. */
  out_ware_name?: string
  count: number
  /** The count as it is being typed. */
  count_str?: string | number
  total_money?: number
}

export const leastCount = 0.01

/** Recorded parts, to be changed. They keep the price at which they were recorded, whatever the catalogue says by now. */
export function toPartLines(records: GoodsRecord[] = []): PartPickRow[] {
  return records.map(({ sale_price, ...record }) => ({
    ...record,
    goods: { ...record.goods!, selling_money: sale_price ?? record.goods?.selling_money },
    count: Number(record.number) || 0,
    resultId: record.stock_id,
  }))
}

/** The line with another count, which is never nothing, and what that costs. */
export function withCount(line: PartPickRow, typed: string): PartPickRow {
  const count = Number(typed) || leastCount
  const total_money = toDecimal(multiply(count, line.goods?.selling_money)).round(4).toNumber()
  return { ...line, count, count_str: typed, total_money }
}
