import { parseLocation } from '@/app/openActions'
import { Enums } from '@/enums'
import type { CardLine } from '@/types/card'
import { parseJson } from '@/utils/json'
import { cutText } from '@/utils/text'
import { getDisplayName } from '../workChat/names'

/** Part of a value: a text, a tag or a link. */
export interface TextPiece {
  text: string
  /** Color code from `TAG_COLOR`. If set, the text is rendered as a tag. */
  tag?: string | number
  /** Shows the text in the main color. */
  isHighlighted?: boolean
  /** Action when the user taps the text. */
  action?: 'call' | 'parcel' | 'place' | 'look'
  /** Target of the action, such as the phone number to call. */
  target?: unknown
}

export type LineView
  = | { kind: 'pieces', pieces: TextPiece[], isClamped?: boolean }
    | { kind: 'files' | 'images' | 'crafts', list: any[] }
    | { kind: 'names', list: any[], separator: string }
    | { kind: 'progress' | 'plan', value: any }
  /** Unknown types: only the label is shown. */
    | { kind: 'none' }

const emptyText = Enums.EMPTY_TEXT
const { BLUE, RED } = Enums.TAG_COLOR
const maxLength = 100

const isEmpty = (value: unknown) => !value || value === emptyText

function shorten(value: unknown) {
  return typeof value === 'string' && value.length > maxLength ? `${cutText(value, maxLength)}...` : String(value || emptyText)
}
const toArray = (value: unknown): any[] => Array.isArray(value) ? value : []

const createPieces = (...list: TextPiece[]): LineView => ({ kind: 'pieces', pieces: list.length ? list : [{ text: emptyText }] })
const createText = (value: unknown) => createPieces({ text: shorten(value) })

function createLink(value: unknown, action: TextPiece['action'], target = value, linkText = shorten(value)) {
  return isEmpty(value) ? createText(emptyText) : createPieces({ text: linkText, isHighlighted: true, action, target })
}

const createCallLink = (number: string): TextPiece => ({ text: `[${number}]`, isHighlighted: true, action: 'call', target: number })

function getPiecesWithChild({ value, children }: CardLine, isWhole = false) {
  const first = { text: isWhole ? String(value || emptyText) : shorten(value) }
  if (!children?.value)
    return [first]
  if (children.type === 'btn')
    return [first, createCallLink(children.value)]
  return children.type === 'tag' ? [first, { text: String(children.value), tag: BLUE.v }] : [first]
}

/**
 * If the enterprise uses WeCom, only a WeCom element can show the names of its users and departments. Otherwise, they
 * are text.
 */
function createNames(list: any[], separator: string, isWeCom: boolean): LineView {
  const namedItems = list.filter(item => getDisplayName(item, true))
  if (isWeCom && namedItems.length)
    return { kind: 'names', list: namedItems, separator }
  return createPieces({ text: namedItems.map(item => getDisplayName(item)).join(separator) || emptyText })
}

function createList(kind: 'files' | 'images' | 'crafts', value: unknown): LineView {
  const items = toArray(value)
  return items.length ? { kind, list: items } : createText(emptyText)
}

/**
 * Converts a card line for rendering. Most types become a few pieces of text, so that long lists render fast. Long
 * texts are cut off. `isWhole` prevents this for plain texts.
 */
export function toLineView(line: CardLine, isWeCom = false, isWhole = false): LineView {
  const { type, value } = line
  switch (type) {
    case 'txt':
    case 'enums_txt':
    case 'local':
      return createPieces(...getPiecesWithChild(line, isWhole))
    case 'txt-ellipsis':
      return { kind: 'pieces', pieces: getPiecesWithChild(line), isClamped: true }
    case 'tag':
      return createPieces({ text: shorten(value), tag: line.tag_color === RED.NAME ? RED.v : BLUE.v })
    case 'tags':
    case 'tags_local':
      return createPieces(...toArray(value).map(({ name, color_tag_class }) => ({ text: name, tag: color_tag_class || BLUE.v })))
    case 'enums_tag':
    case 'enums_tag_local':
      return isEmpty(value) ? createText(emptyText) : createPieces({ text: shorten(value), tag: line.tag_color || BLUE.v })
    case 'phone':
      return createLink(value, 'call')
    case 'txt-phone-array':
      return createPieces(...toArray(value).flatMap(({ name, phone }, index) => {
        const first = { text: index ? `\n${name}` : name }
        return phone ? [first, createCallLink(phone)] : [first]
      }))
    case 'express_number':
      return createLink(value, 'parcel')
    case 'location': {
      const { address, location } = parseLocation(value)
      // Without a position, a tap on the address has no action.
      return createLink(location ? value : address, location && 'place', value, address || '')
    }
    case 'order_number':
      // Highlighted like a link, but has no action.
      return createLink(value, undefined)
    case 'look':
      return createLink(value, 'look', line, '查看')
    case 'lookAttach':
      return createLink(value, 'look', line)
    case 'user':
    case 'user_local':
      return createNames([value], '', isWeCom)
    case 'userArr':
      return createNames(toArray(value), ',', isWeCom)
    case 'userChildArr':
      return createNames(toArray(value), '\n', isWeCom)
    case 'department':
      return createNames([value].flat(), '/', isWeCom)
    case 'attachments':
    case 'enums_attachments':
      return createList('files', parseJson(value, []))
    case 'banner':
      return createList('images', value)
    case 'image_local':
      return createList('images', toArray(value).slice(0, 1))
    case 'craft_list':
      return createList('crafts', value)
    case 'progress':
      return { kind: 'progress', value: toArray(value) }
    case 'plan_num':
      return { kind: 'plan', value: isEmpty(value) ? {} : value }
  }
  return { kind: 'none' }
}
