import type { Numeric } from './decimal'
import { toDecimal } from './decimal'

/** A number that would print as "1e-7" becomes a text with all its digits; any other value stays as it is. */
export function getFullNum<T>(value: T) {
  return typeof value === 'number' && /\de/.test(String(value)) ? toDecimal(value).round(18).toFixed() : value
}

/** The value cut, never rounded up, to a number of decimals, without trailing zeros. */
export function parseFloatBySystem(value: Numeric, digits = 2): number | string {
  if (!value)
    return 0
  const text = /^[-+\d.]+e/i.test(String(value)) ? toDecimal(value).toFixed() : String(value)
  const point = text.indexOf('.')
  const cut = Number.parseFloat(point < 0 ? text : text.slice(0, point + 1 + digits))
  return getFullNum(cut)
}

const units = ['', '万', '亿', '万亿']

/** Large numbers are told in units: 123456 is 12.3456 of "万". */
export function inUnits(value: number) {
  const power = value < 10000 ? 0 : Math.min(Math.floor(Math.log(value) / Math.log(10000)), units.length - 1)
  return { amount: value / 10000 ** power, unit: units[power] }
}

/** Draws a number in its unit; a value that is none shows as 0. */
function format(value: Numeric, write: (amount: number) => number | string) {
  const number = value ? Number.parseFloat(String(value)) : Number.NaN
  if (Number.isNaN(number))
    return 0
  const { amount, unit } = inUnits(number)
  return write(amount) + unit
}

export const numberFormat = (value: Numeric, digits = 0) => format(value, amount => amount.toFixed(digits))

export const numberFormatInt = (value: Numeric) => format(value, amount => Number(amount.toFixed(2)))

export const cutOutNum = (value: Numeric) => format(value, amount => parseFloatBySystem(amount))

export const numberFormatCommission = (value: Numeric) => `${parseFloatBySystem(value, 0) || 0}元`

/** A copied number as a keyboard writes it: without full-width characters, blanks and invisible marks. Not every phone's engine can `normalize`. */
export function plainNumber(text: string) {
  const narrow = text.replace(/[\uFF01-\uFF5E]/g, wide => String.fromCharCode(wide.charCodeAt(0) - 0xFEE0))
  return narrow.replace(/[\s\u200B-\u200F\u202A-\u202E\u2060-\u2069]/g, '')
}

const withoutZeros = (text: string) => text.replace(/^(-?)0+(?=\d)/, '$1')

/**
 * Cleans an amount while it is typed, and leaves what typing may go on from: a point at its end, and zeros at its front,
 * before which a new first digit may be on its way. Chinese keyboards write "。" for the point, those of other countries a
 * comma, which only parts thousands in copied amounts.
 */
export function cleanAmount(typed: string, max = 99999999, decimals = 2) {
  const marked = plainNumber(typed).replace(/[^\d.,。]/g, '')
  const plain = /^[1-9]\d{0,2}(?:,\d{3})+(?:\.|$)/.test(marked) ? marked.replace(/,/g, '') : marked.replace(/[,。]/g, '.')
  const [whole, ...rest] = plain.replace(/^\./, '0.').split('.')
  const amount = rest.length && decimals ? `${whole}.${rest.join('').slice(0, decimals)}` : whole
  return Number(amount) < max ? amount : String(max)
}

/** Cleans a reading while it is typed: an amount that may lie below 0. Copied ones have any dash for the minus. */
export function cleanReading(typed: string, max?: number, decimals?: number) {
  const amount = cleanAmount(typed, max, decimals)
  return /^[-\u2010-\u2015\u2212]/.test(plainNumber(typed)) ? `-${amount}` : amount
}

/** A number as it stands once nobody types any more: without zeros at its front, or a point or a sign that nothing follows. */
export const finishNumber = (text: unknown) => withoutZeros(String(text ?? '')).replace(/\.$|^-$/, '')

/** An amount that was typed, as a number unless it has a point. */
export function amountInputBoxListener(text: Numeric, max?: number, decimals?: number): number | string {
  const amount = withoutZeros(cleanAmount(String(text ?? ''), max, decimals))
  return amount.includes('.') ? amount : amount && Number(amount)
}
