import type { CartLine, OrderLine } from '@/types/mall'
import { add, multiply, sumOf } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Whether the stock is 0 after it is cut off to two decimals, as the app shows it. */
export const isSoldOut = (stock?: number | string) => Number(parseFloatBySystem(stock)) <= 0

export function cartSums(lines: CartLine[]) {
  return {
    pieces: sumOf(lines, 'number'),
    money: sumOf(lines.map(({ number, selling_money }) => ({ money: multiply(number, selling_money) })), 'money'),
  }
}

/** Calculates the totals of an order, to show them before it is placed. Delivery is charged for each piece. */
export function orderSums(lines: OrderLine[]) {
  const sum = (key: 'selling_money' | 'express_money') => sumOf(lines.map(line => ({ money: multiply(line.num, line[key]) })), 'money')
  const delivery = sum('express_money')
  return { pieces: sumOf(lines, 'num'), delivery, total: add(sum('selling_money'), delivery) }
}

/** Returns the number to track a parcel. For the courier "SF", it needs the end of the recipient's phone number. */
export function traceNumber(number = '', mobile = '') {
  const end = /\d{4}$/.exec(mobile)
  return number.startsWith('SF') && end ? `${number}:${end[0]}` : number
}
