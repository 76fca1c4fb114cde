import type { CartLine, OrderLine } from '@/types/mall'
import { add, multiply, sumField } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Whether the stock is missing, 0 or less. Only counts two decimals, because the app doesn't show more. */
export const isSoldOut = (stock?: number | string) => Number(parseFloatBySystem(stock)) <= 0

export function getCartTotals(lines: CartLine[]) {
  return {
    pieces: sumField(lines, 'number'),
    money: sumField(lines.map(({ number, selling_money }) => ({ money: multiply(number, selling_money) })), 'money'),
  }
}

/** Calculates the totals of an order, to show them before it is placed. Delivery is charged for each piece. */
export function getOrderTotals(lines: OrderLine[]) {
  const getTotal = (key: 'selling_money' | 'express_money') =>
    sumField(lines.map(line => ({ money: multiply(line.num, line[key]) })), 'money')
  const delivery = getTotal('express_money')
  return { pieces: sumField(lines, 'num'), delivery, total: add(getTotal('selling_money'), delivery) }
}

/**
 * Returns the number to track a parcel. The courier "SF" also requires the last digits of the sender's or recipient's
 * phone number.
 */
export function getTrackingNumber(number = '', mobile = '') {
  const lastDigits = /\d{4}$/.exec(mobile)
  return number.startsWith('SF') && lastDigits ? `${number}:${lastDigits[0]}` : number
}
