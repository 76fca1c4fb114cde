import type { Numeric } from './decimal'
import { toDecimal } from './decimal'

/** Converts a number such as 1e-7 to a text with all its digits. Other values are returned unchanged. */
export function getFullNum<T>(value: T) {
  return typeof value === 'number' && /\de/.test(String(value)) ? toDecimal(value).round(18).toFixed() : value
}

/** Cuts off the decimal places after the first `digits`, without rounding, and removes trailing zeros. */
export function parseFloatBySystem(value: Numeric, digits = 2): number | string {
  if (!value)
    return 0
  const text = /^[-+\d.]+e/i.test(String(value)) ? toDecimal(value).toFixed() : String(value)
  const point = text.indexOf('.')
  const shortened = Number.parseFloat(point < 0 ? text : text.slice(0, point + 1 + digits))
  return getFullNum(shortened)
}

const units = ['', '万', '亿', '万亿']

/** Converts a large number to an amount and its unit: 123456 is 12.3456 "万". */
export function splitUnit(value: number) {
  const power = value < 10000 ? 0 : Math.min(Math.floor(Math.log(value) / Math.log(10000)), units.length - 1)
  return { amount: value / 10000 ** power, unit: units[power] }
}

/** Formats a number with its unit. Invalid values are shown as 0. */
function formatWithUnit(value: Numeric, formatAmount: (amount: number) => number | string) {
  const number = value ? Number.parseFloat(String(value)) : Number.NaN
  if (Number.isNaN(number))
    return 0
  const { amount, unit } = splitUnit(number)
  return formatAmount(amount) + unit
}

/** Formats a number with its unit, rounded to `digits` decimal places. */
export const numberFormat = (value: Numeric, digits = 0) => formatWithUnit(value, amount => amount.toFixed(digits))

/** Formats a number with its unit, rounded to at most two decimal places. */
export const numberFormatInt = (value: Numeric) => formatWithUnit(value, amount => Number(amount.toFixed(2)))

/** Like `numberFormatInt`, but cuts off further decimal places instead of rounding. */
export const cutOutNum = (value: Numeric) => formatWithUnit(value, amount => parseFloatBySystem(amount))

/** Formats an amount without its decimal places. */
export const numberFormatCommission = (value: Numeric) => `${parseFloatBySystem(value, 0) || 0}元`

/**
 * Removes spaces and invisible characters from a pasted number, and replaces full-width characters. Doesn't use
 * `String.prototype.normalize`, because some phones don't support it.
 */
export function normalizePastedNumber(text: string) {
  const halfWidth = text.replace(/[\uFF01-\uFF5E]/g, character => String.fromCharCode(character.charCodeAt(0) - 0xFEE0))
  return halfWidth.replace(/[\s\u200B-\u200F\u202A-\u202E\u2060-\u2069]/g, '')
}

const removeLeadingZeros = (text: string) => text.replace(/^(-?)0+(?=\d)/, '$1')

/**
 * Cleans an amount while the user is typing. Keeps a decimal point at the end and zeros at the start, because the user
 * may insert more digits there. "。" and "," become a decimal point, because some keyboards have no ".". In amounts
 * such as "1,200.50", "," separates thousands and is removed.
 */
export function cleanAmount(input: string, max = 99999999, decimals = 2) {
  const withoutLetters = normalizePastedNumber(input).replace(/[^\d.,。]/g, '')
  const withDecimalPoint = /^[1-9]\d{0,2}(?:,\d{3})+(?:\.|$)/.test(withoutLetters)
    ? withoutLetters.replace(/,/g, '')
    : withoutLetters.replace(/[,。]/g, '.')
  const [whole, ...rest] = withDecimalPoint.replace(/^\./, '0.').split('.')
  const amount = rest.length && decimals ? `${whole}.${rest.join('').slice(0, decimals)}` : whole
  return Number(amount) < max ? amount : String(max)
}

/** Like `cleanAmount`, but allows a minus. In pasted numbers it can be any kind of dash. */
export function cleanSignedAmount(input: string, max?: number, decimals?: number) {
  const amount = cleanAmount(input, max, decimals)
  return /^[-\u2010-\u2015\u2212]/.test(normalizePastedNumber(input)) ? `-${amount}` : amount
}

/**
 * Cleans a number after the user has finished typing: removes zeros at the start, a decimal point at the end, and a
 * minus without digits.
 */
export const finishNumber = (text: unknown) => removeLeadingZeros(String(text ?? '')).replace(/\.$|^-$/, '')

/** Cleans a typed amount and converts it to a number. If it is empty or has a decimal point, it stays a text. */
export function amountInputBoxListener(text: Numeric, max?: number, decimals?: number): number | string {
  const amount = removeLeadingZeros(cleanAmount(String(text ?? ''), max, decimals))
  return amount.includes('.') ? amount : amount && Number(amount)
}
