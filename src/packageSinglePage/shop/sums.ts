import type { CartLine, OrderLine } from '@/types/mall'
import { add, multiply, sumOf } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Stock is told to two decimals: what is left of less is nothing. */
export const isSoldOut = (stock?: number | string) => Number(parseFloatBySystem(stock)) <= 0

export function cartSums(lines: CartLine[]) {
  return {
    pieces: sumOf(lines, 'number'),
    money: sumOf(lines.map(({ number, selling_money }) => ({ money: multiply(number, selling_money) })), 'money'),
  }
}

/** Delivery is charged for each piece. The backend prices the order itself. */
export function orderSums(lines: OrderLine[]) {
  const sum = (key: 'selling_money' | 'express_money') => sumOf(lines.map(line => ({ money: multiply(line.num, line[key]) })), 'money')
  const delivery = sum('express_money')
  return { pieces: sumOf(lines, 'num'), delivery, total: add(sum('selling_money'), delivery) }
}

/** Its courier only shows a parcel to whoever knows the end of the receiver's number. */
export function traceNumber(number = '', mobile = '') {
  const end = /\d{4}$/.exec(mobile)
  return number.startsWith('SF') && end ? `${number}:${end[0]}` : number
}
