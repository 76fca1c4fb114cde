import type { GoodsRecord } from '../../src/types/device'
import { rejectRequest } from '../core/requestError'
import type { Context } from '../core/context'
import type { Params } from '../core/params'
import { getGoods } from './goods'

/** Adds the goods, the warehouse and the total price to a spare part that was used for a repair or maintenance. */
export function describePart({ store }: Context, line: GoodsRecord): GoodsRecord {
  const stock = store.goods_stock.find(({ id }) => id === line.stock_id)
  const goods = getGoods(store, stock?.goods_id)
  const out_ware = store.ware.find(({ id }) => id === stock?.ware_id)
  return {
    ...line,
    goods,
    goods_name: goods?.name,
    out_ware,
    out_ware_name: out_ware?.name,
    total_money: Number((line.number * line.sale_price).toFixed(8)),
  }
}

/**
 * Subtracts the parts that were used from the stock, or rejects the request if there are too few. If a receipt is
 * submitted again, pass its `previousParts`, which are returned to the stock.
 */
export function updateStock({ store }: Context, previousParts: GoodsRecord[], parts: GoodsRecord[]) {
  const getQuantity = (lines: GoodsRecord[], id: number) => lines.reduce((sum, line) => line.stock_id === id ? sum + line.number : sum, 0)
  const changes = store.goods_stock.map(stock => ({ stock, taken: getQuantity(parts, stock.id) - getQuantity(previousParts, stock.id) }))
  const missing = changes.find(({ stock, taken }) => taken > 0 && taken > stock.stock_available_num)
  if (missing)
    rejectRequest(`备件[${getGoods(store, missing.stock.goods_id)?.name}]库存不足`)
  for (const { stock, taken } of changes) {
    stock.stock_num -= taken
    stock.stock_available_num -= taken
  }
}

/** Converts a spare part from a request to the stored record. */
export function toPart({ stock_id, number, sale_price }: Params, index: number): GoodsRecord {
  return { id: Date.now() + index, stock_id: Number(stock_id), number: Number(number) || 0, sale_price: Number(sale_price) || 0 }
}
