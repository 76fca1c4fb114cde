import dayjs from 'dayjs'
import type { ExtField, FieldOption } from '@/types/common'
import { finishNumber } from '../number'
import { isNull } from '../util'
import { cleanPhone, unsubmitted } from '../validate'
import { parseJson } from '../json'
import { linkedRecord, resolveAttribute } from './attributes'
import type { Values } from './attributes'

/** What the editor of an association object field holds. */
export interface LinkedObject {
  id: number | string
  label: string
}

/** Whether a form has an editor for the field, and so a value to submit. */
export const isSubmitted = ({ type, isAttr }: Pick<ExtField, 'type' | 'isAttr'>) => !isAttr && !unsubmitted.includes(type)

/** Whether a field takes one or several of its options. */
export const isChoice = (field?: Pick<ExtField, 'type'>) => field?.type === 'selector' || field?.type === 'multi_selector'

/** A retired option still names old values, but nobody may choose it. */
export const isRetired = ({ del }: { del?: unknown }) => Number(del) === 1

const split = (text: unknown) => Array.isArray(text) ? text.map(String) : String(text).split(',').filter(Boolean)

export function optionOf({ field_options = [] }: Pick<ExtField, 'field_options'>, key: unknown): FieldOption | undefined {
  return field_options.find(({ the_key }) => String(the_key) === String(key))
}

function dateText(value: unknown, format: string) {
  const date = dayjs(value as string | number)
  return date.isValid() ? date.format(format) : ''
}

/** A stored or filled value as the field's editor holds it; "" where there is none. */
export function toEditor(field: ExtField, value: unknown): any {
  if (isNull(value))
    return ''
  switch (field.type) {
    case 'date':
      return dateText(value, 'YYYY-MM-DD')
    case 'datetime':
      return dateText(value, 'YYYY-MM-DD HH:mm:ss')
    case 'selector':
      // Pickers compare keys by their type, which a stored key may have lost. The key 0 is no choice.
      return Number(value) === 0 ? '' : optionOf(field, value)?.the_key ?? value
    case 'multi_selector':
      return split(value)
    case 'file':
    case 'shot':
    case 'banner':
      return [parseJson<unknown>(value, [])].flat()
    case 'sign':
      // Of two people who have signed, the last one counts, who stands first.
      return [parseJson<unknown>(value, [])].flat().slice(0, 1)
    case 'association_object':
      return value
    default:
      return String(value)
  }
}

/** What a field's editor starts with. */
export function readValue(field: ExtField, values: Values = {}) {
  const { name, type, attrData } = field
  if (type === 'association_object') {
    const value = values[name] ?? ''
    // Drafts have both together, records apart.
    return (typeof value === 'object' ? value : { id: linkedRecord(values, name)?.id ?? '', label: String(value) }) as LinkedObject
  }
  const linked = attrData && linkedRecord(values, attrData.name)
  return linked ? attributeValue(field, linked) : toEditor(field, values[name])
}

/** What an association attribute shows once a record is linked. */
export function attributeValue(field: ExtField, linked: Values) {
  const isText = ['text_ipt', 'multi_text_ipt', 'formula'].includes(field.type)
  return toEditor(field, resolveAttribute(field.attrData!, linked)) || (isText ? '无' : '')
}

/** What a form submits for what an editor holds. */
export function writeValue({ type }: Pick<ExtField, 'type'>, value: any) {
  switch (type) {
    case 'multi_selector':
      return split(value).join(',')
    case 'file':
    case 'shot':
    case 'sign':
      return Array.isArray(value) ? JSON.stringify(value) : ''
    case 'association_object':
      return (value as LinkedObject).id
    case 'num_ipt':
      return finishNumber(value)
    case 'mobile':
      return cleanPhone(String(value ?? ''))
    default:
      return value ?? ''
  }
}
