import { readPlace } from '@/app/openers'
import { Enums } from '@/enums'
import type { CardLine } from '@/types/card'
import { parseJson } from '@/utils/json'
import { displayName } from '../workChat/names'

/** Part of a value: a text, a tag or a link. */
export interface Piece {
  text: string
  /** Color code from `TAG_COLOR`. If set, the text is rendered as a tag. */
  tag?: string | number
  /** Shows the text in the main color. */
  marked?: boolean
  tap?: 'call' | 'parcel' | 'place' | 'look'
  /** What a tap opens, such as the phone number to call. */
  target?: unknown
}

export type LineView
  = | { kind: 'pieces', pieces: Piece[], clamped?: boolean }
    | { kind: 'files' | 'pictures' | 'crafts', list: any[] }
    | { kind: 'names', list: any[], separator: string }
    | { kind: 'progress' | 'plan', value: any }
  /** Unknown types: only the label is shown. */
    | { kind: 'none' }

const empty = Enums.EMPTY_TEXT
const { BLUE, RED } = Enums.TAG_COLOR
const longest = 100

const isEmpty = (value: unknown) => !value || value === empty
const shorten = (value: unknown) => typeof value === 'string' && value.length > longest ? `${value.slice(0, longest)}...` : String(value || empty)
const listOf = (value: unknown): any[] => Array.isArray(value) ? value : []

const pieces = (...list: Piece[]): LineView => ({ kind: 'pieces', pieces: list.length ? list : [{ text: empty }] })
const text = (value: unknown) => pieces({ text: shorten(value) })
function link(value: unknown, tap: Piece['tap'], target = value, words = shorten(value)) {
  return isEmpty(value) ? text(empty) : pieces({ text: words, marked: true, tap, target })
}

const call = (number: string): Piece => ({ text: `[${number}]`, marked: true, tap: 'call', target: number })

function withChild({ value, children }: CardLine) {
  const first = { text: shorten(value) }
  if (!children?.value)
    return [first]
  if (children.type === 'btn')
    return [first, call(children.value)]
  return children.type === 'tag' ? [first, { text: String(children.value), tag: BLUE.v }] : [first]
}

/** Inside WeCom, only an element of WeCom can show names. Elsewhere they are text. */
function names(list: any[], separator: string, isWeCom: boolean): LineView {
  const known = list.filter(item => displayName(item, true))
  if (isWeCom && known.length)
    return { kind: 'names', list: known, separator }
  return pieces({ text: known.map(item => displayName(item)).join(separator) || empty })
}

function list(kind: 'files' | 'pictures' | 'crafts', value: unknown): LineView {
  const items = listOf(value)
  return items.length ? { kind, list: items } : text(empty)
}

/** Converts a line for rendering. Most types become a few pieces of text, so that long lists render fast. */
export function viewLine(line: CardLine, isWeCom = false): LineView {
  const { type, value } = line
  switch (type) {
    case 'txt':
    case 'enums_txt':
    case 'local':
      return pieces(...withChild(line))
    case 'txt-ellipsis':
      return { kind: 'pieces', pieces: withChild(line), clamped: true }
    case 'tag':
      return pieces({ text: shorten(value), tag: line.tag_color === RED.NAME ? RED.v : BLUE.v })
    case 'tags':
    case 'tags_local':
      return pieces(...listOf(value).map(({ name, color_tag_class }) => ({ text: name, tag: color_tag_class || BLUE.v })))
    case 'enums_tag':
    case 'enums_tag_local':
      return isEmpty(value) ? text(empty) : pieces({ text: shorten(value), tag: line.tag_color || BLUE.v })
    case 'phone':
      return link(value, 'call')
    case 'txt-phone-array':
      return pieces(...listOf(value).flatMap(({ name, phone }, at) => {
        const first = { text: at ? `\n${name}` : name }
        return phone ? [first, call(phone)] : [first]
      }))
    case 'express_number':
      return link(value, 'parcel')
    case 'location': {
      const { address, location } = readPlace(value)
      return link(location ? value : address, location && 'place', value, address || '')
    }
    case 'order_number':
      return link(value, undefined)
    case 'look':
      return link(value, 'look', line, '查看')
    case 'lookAttach':
      return link(value, 'look', line)
    case 'user':
    case 'user_local':
      return names([value], '', isWeCom)
    case 'userArr':
      return names(listOf(value), ',', isWeCom)
    case 'userChildArr':
      return names(listOf(value), '\n', isWeCom)
    case 'department':
      return names([value].flat(), '/', isWeCom)
    case 'attachments':
    case 'enums_attachments':
      return list('files', parseJson(value, []))
    case 'banner':
      return list('pictures', value)
    case 'image_local':
      return list('pictures', listOf(value).slice(0, 1))
    case 'craft_list':
      return list('crafts', value)
    case 'progress':
      return { kind: 'progress', value: listOf(value) }
    case 'plan_num':
      return { kind: 'plan', value: isEmpty(value) ? {} : value }
  }
  return { kind: 'none' }
}
