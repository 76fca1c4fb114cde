import type { ContractItem, LinePrice } from '@/types/crm'
import { divide, multiply, subtract } from '@/utils/decimal'
import type { Numeric } from '@/utils/decimal'
import { isNull } from '@/utils/util'
import { noDiscount } from './goodsLines'
import type { GoodsLine } from './goodsLines'

/** Error messages if the backend can't calculate the price of the edited line, or of any line in the document. */
export const priceErrors = { line: '金额无法计算，请核对后提交！', document: '存在金额无法计算的商品，请核对后提交！' }

/** Amounts of a goods line that the user can edit. */
export type EditableAmount = 'unit_price' | 'num' | 'discount' | 'discount_money'
type Discount = Pick<ContractItem, 'discount' | 'discount_money' | 'after_discount_money'>

/** Returns an empty string for a cleared field, because that isn't the same as 0. */
const readAmount = (value: Numeric) => isNull(value) ? '' : Number(value) || 0

const round = (value: number, decimals: number) => Number(value.toFixed(decimals)) || 0

function discountByRate(money: number, discount: Numeric, decimals: number): Discount {
  const after_discount_money = round(multiply(money, divide(discount, 10)), decimals)
  return { discount: Number(discount) || 0, discount_money: round(subtract(money, after_discount_money), 4), after_discount_money }
}

/**
 * With `isLocal`, the discounted price is calculated from the rounded rate, so it can differ slightly from `money` -
 * `amount`.
 */
function discountByAmount(money: number, amount: Numeric, isLocal: boolean): Discount {
  const discount_money = Number(amount) || 0
  const rate = isLocal
    ? subtract(1, round(divide(discount_money, money), 3))
    : 1 - Number((discount_money / money).toFixed(3))
  return {
    discount: round(multiply(rate, 10), 2),
    discount_money,
    after_discount_money: isLocal ? round(multiply(money, rate), 4) : round(subtract(money, discount_money), 8),
  }
}

/**
 * Calculates the discount of a line from the discount amount if the user has edited that last, otherwise from the rate.
 * An amount above `money` was entered for an earlier price, so the rate is used instead. Set `isLocal` if `money` is
 * the unit price × quantity instead of a price from the backend.
 */
function computeDiscount(
  money: number,
  { discount, discount_money }: Partial<Discount>,
  edited?: EditableAmount,
  isLocal = false,
): Discount {
  return edited === 'discount_money' && Number(discount_money) <= money
    ? discountByAmount(money, discount_money, isLocal)
    : discountByRate(money, discount, isLocal || edited === 'discount' ? 4 : 8)
}

/**
 * Returns the line after the user has edited one of its amounts. The discount refers to the last price from the
 * backend, or to the unit price × quantity if `isLocal` is set. If the user enters a unit price and the quantity is
 * empty, the quantity becomes 1.
 */
export function setAmount(line: GoodsLine, edited: EditableAmount, value: Numeric, isLocal = false): GoodsLine {
  const isDiscount = edited === 'discount' || edited === 'discount_money'
  const amounts = {
    unit_price: line.unit_price,
    num: edited === 'unit_price' && isNull(line.num) ? 1 : line.num,
    discount: isDiscount ? line.discount : line.discount || noDiscount,
    discount_money: line.discount_money,
    [edited]: value,
  }
  const amountPrice = isLocal ? multiply(amounts.unit_price, amounts.num) : Number(line.money) || 0
  return {
    ...line,
    unit_price: readAmount(amounts.unit_price),
    num: readAmount(amounts.num),
    amountPrice,
    ...computeDiscount(amountPrice, amounts, edited, isLocal),
  }
}

/**
 * Returns the line with a new price from the backend. Keeps the discount amount if the user has edited that last
 * (`edited`), otherwise the discount rate.
 */
export function applyPrice(line: GoodsLine, { success, money }: { success: boolean, money: Numeric }, edited?: EditableAmount): GoodsLine {
  if (!success)
    return { ...line, money: 0, amountPrice: 0, after_discount_money: 0, isUnpriced: false, invalid: true }
  const amountPrice = Number(money) || 0
  const isSame = amountPrice === Number(line.money)
  return {
    ...line,
    money: amountPrice,
    amountPrice,
    isUnpriced: false,
    invalid: false,
    ...(!isSame && computeDiscount(amountPrice, line, edited === 'discount_money' ? edited : undefined)),
  }
}

/**
 * Returns the lines of a document with the prices that the backend has calculated together, and keeps the discount
 * amounts. Lines without a price get the amount 0.
 */
export function applyPrices(lines: GoodsLine[], prices: LinePrice[]): GoodsLine[] {
  return lines.map((line, index) => {
    // Several lines can have the same goods, so check the price at the same position first.
    const linePrice = [prices[index], ...prices].find(price => String(price?.goods_id) === String(line.goods_id))
    const { success = false, value = 0 } = linePrice?.money ?? {}
    const money = success ? Number(value) || 0 : 0
    return {
      ...line,
      money,
      after_discount_money: Math.max(subtract(money, line.discount_money), 0),
      // Use the discount rate instead if the line had no price before, or if the amount is above the new price.
      ...(((!line.money && line.discount > 0) || line.discount_money > round(money, 4)) && computeDiscount(money, line)),
      isUnpriced: false,
      invalid: !success,
    }
  })
}
