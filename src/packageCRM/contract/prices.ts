import type { ContractItem, LinePrice } from '@/types/crm'
import { divide, multiply, subtract } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'
import { isNull } from '@/utils/util'
import type { GoodsLine } from './goodsLines'

/** What is said when the backend cannot price a line, or a contract has such a line. */
export const unpriced = { line: '金额无法计算，请核对后提交！', bill: '存在金额无法计算的商品，请核对后提交！' }

/** The amounts of a goods line that can be typed. */
export type TypedAmount = 'unit_price' | 'num' | 'discount' | 'discount_money'
type Discount = Pick<ContractItem, 'discount' | 'discount_money' | 'after_discount_money'>

/** An emptied field holds no amount, which is not the same as 0. */
const readAmount = (value: Numeric) => isNull(value) ? '' : Number(value) || 0

const round = (value: number, decimals: number) => Number(value.toFixed(decimals)) || 0

function byDiscount(money: number, discount: Numeric, decimals: number): Discount {
  const after_discount_money = round(multiply(money, divide(discount, 10)), decimals)
  return { discount: Number(discount) || 0, discount_money: round(subtract(money, after_discount_money), 4), after_discount_money }
}

function bySum(money: number, sum: Numeric, isLocal: boolean): Discount {
  const discount_money = Number(sum) || 0
  const share = isLocal
    ? subtract(1, round(divide(discount_money, money), 3))
    : 1 - Number((discount_money / money).toFixed(3))
  return {
    discount: round(multiply(share, 10), 2),
    discount_money,
    after_discount_money: isLocal ? round(multiply(money, share), 4) : round(subtract(money, discount_money), 8),
  }
}

/**
 * What a discount in tenths of the price, or a sum if that was typed, takes off a line's money and leaves of it. A sum
 * above the money was meant for an older price: what it was of that is taken off.
 * `isLocal`: the money is not the backend's, but price times quantity.
 */
function computePrice(money: number, { discount, discount_money }: Partial<Discount>, typed?: TypedAmount, isLocal = false): Discount {
  return typed === 'discount_money' && Number(discount_money) <= money
    ? bySum(money, discount_money, isLocal)
    : byDiscount(money, discount, isLocal || typed === 'discount' ? 4 : 8)
}

/** The line after one of its amounts was typed. Its money stays what the backend made of it last, unless it is computed locally. */
export function typeAmount(line: GoodsLine, typed: TypedAmount, value: Numeric, isLocal = false): GoodsLine {
  const isDiscount = typed === 'discount' || typed === 'discount_money'
  const amounts = {
    unit_price: line.unit_price,
    num: typed === 'unit_price' && isNull(line.num) ? 1 : line.num,
    discount: isDiscount ? line.discount : line.discount || 10,
    discount_money: line.discount_money,
    [typed]: value,
  }
  const amountPrice = isLocal ? multiply(amounts.unit_price, amounts.num) : Number(line.money) || 0
  return {
    ...line,
    unit_price: readAmount(amounts.unit_price),
    num: readAmount(amounts.num),
    amountPrice,
    ...computePrice(amountPrice, amounts, typed, isLocal),
  }
}

/**
 * The line with the backend's price. A discount takes its part of the new money; a sum that was typed last is what the
 * person means, whatever the money was then.
 */
export function priceLine(line: GoodsLine, { success, money }: { success: boolean, money: Numeric }, typed?: TypedAmount): GoodsLine {
  if (!success)
    return { ...line, money: 0, amountPrice: 0, after_discount_money: 0, isUnpriced: false, invalid: true }
  const amountPrice = Number(money) || 0
  const isSame = amountPrice === Number(line.money)
  return { ...line, money: amountPrice, amountPrice, isUnpriced: false, invalid: false, ...(!isSame && computePrice(amountPrice, line, typed === 'discount_money' ? typed : undefined)) }
}

/** The lines of a document with the prices that the backend gave them together. What has no price is worth nothing. */
export function applyPrices(lines: GoodsLine[], prices: LinePrice[]): GoodsLine[] {
  return lines.map((line, at) => {
    // Several lines may sell the same goods: the price in the line's own place comes first.
    const own = [prices[at], ...prices].find(price => String(price?.goods_id) === String(line.goods_id))
    const { success = false, value = 0 } = own?.money ?? {}
    const money = success ? Number(value) || 0 : 0
    return {
      ...line,
      money,
      after_discount_money: Math.max(subtract(money, line.discount_money), 0),
      // Of no money a discount has taken nothing yet, and no sum can take more than there is.
      ...(((!line.money && line.discount > 0) || line.discount_money > round(money, 4)) && computePrice(money, line)),
      isUnpriced: false,
      invalid: !success,
    }
  })
}
