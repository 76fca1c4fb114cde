import type { Numeric } from './decimal'
import { parseJson } from './json'
import { typeOfValue } from './util'

const toFixedText = (value: Numeric, digits: number) => (Number.parseFloat(String(value)) || 0).toFixed(digits)

/** Formatting functions for templates. */
export const tools = {
  typeOfValue,

  /** Cuts a text if it is longer than `end`: `sub(created_at, 0, 16)` returns a time without seconds. */
  sub(text: unknown, start: number, end: number) {
    const fullText = String(text || '')
    return fullText.length > end ? fullText.slice(start, end) : fullText
  },

  /** Returns the date of a date and time. */
  get_data: (text: unknown) => String(text || '').split(' ')[0],

  get_num: (value: Numeric) => Number.parseFloat(String(value)) || '0',
  toParseFloat: (value: Numeric) => Number.parseFloat(String(value)),
  toFixed: (value: Numeric) => toFixedText(value, 2),
  toFixed4: (value: Numeric) => toFixedText(value, 4),
  toFixed6: (value: Numeric) => toFixedText(value, 6),

  productDic: (id: unknown, name: unknown) => JSON.stringify({ id, name }),
  craftDic: (id: unknown, name: unknown) => JSON.stringify({ pub_craft_id: id, name }),
  isExist: (item: unknown, list?: unknown[]) => Boolean(list?.includes(item)),

  /** Parses a stored address with its position. */
  getLocalJson: (text: unknown) => parseJson<{ address: string, location: string }>(text || '', { address: '', location: '' }),
  setLocalJson: (value: unknown) => value ? JSON.stringify(value) : '',
}
