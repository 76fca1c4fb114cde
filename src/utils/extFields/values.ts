import dayjs from 'dayjs'
import type { ExtField, FieldOption } from '@/types/common'
import { finishNumber } from '../number'
import { isNull } from '../util'
import { cleanPhone, typesWithoutEditor } from '../validate'
import { parseJson } from '../json'
import { getAttributeValue, getLinkedRecord } from './attributes'
import type { Values } from './attributes'

/** Value of an association object field in a form. */
interface AssociationValue {
  id: number | string
  label: string
}

/** Whether forms have an editor for the field and submit its value. */
export const isSubmitted = ({ type, isAttr }: Pick<ExtField, 'type' | 'isAttr'>) => !isAttr && !typesWithoutEditor.includes(type)

/** Whether the field has options to select from. */
export const hasOptions = (field?: Pick<ExtField, 'type'>) => field?.type === 'selector' || field?.type === 'multi_selector'

/** Whether an option has been removed. It is still needed to show old values, but users can't select it. */
export const isRemovedOption = ({ del }: { del?: unknown }) => Number(del) === 1

const toKeys = (text: unknown) => Array.isArray(text) ? text.map(String) : String(text).split(',').filter(Boolean)

export function findOption({ field_options = [] }: Pick<ExtField, 'field_options'>, key: unknown): FieldOption | undefined {
  return field_options.find(({ the_key }) => String(the_key) === String(key))
}

/**
 * Splits the texts of selected options, which are joined by ",". A text can contain "," too, so the longest one that
 * matches is taken. Each option can only occur once.
 */
export function splitTexts(options: FieldOption[], joined: string): string[] {
  const matches = options.map(({ the_value }) => String(the_value)).filter(text => `${joined},`.startsWith(`${text},`))
  const [first = joined.split(',')[0]] = matches.sort((a, b) => b.length - a.length)
  const otherOptions = options.filter(({ the_value }) => String(the_value) !== first)
  return first === joined ? [first] : [first, ...splitTexts(otherOptions, joined.slice(first.length + 1))]
}

function formatDate(value: unknown, format: string) {
  const date = dayjs(value as string | number)
  return date.isValid() ? date.format(format) : ''
}

/** Converts a stored value to the format of the field's editor. Missing values become "". */
export function toEditorValue(field: ExtField, value: unknown): any {
  if (isNull(value))
    return ''
  switch (field.type) {
    case 'date':
      return formatDate(value, 'YYYY-MM-DD')
    case 'datetime':
      return formatDate(value, 'YYYY-MM-DD HH:mm:ss')
    case 'selector':
      // Returns the key of the option, because the stored key may be a string instead of a number. 0 means that no
      // option is selected.
      return Number(value) === 0 ? '' : findOption(field, value)?.the_key ?? value
    case 'multi_selector':
      return toKeys(value)
    case 'file':
    case 'shot':
    case 'banner':
      return [parseJson<unknown>(value, [])].flat()
    case 'sign':
      // If there are several signatures, the first one is the latest.
      return [parseJson<unknown>(value, [])].flat().slice(0, 1)
    case 'association_object':
      return value
    default:
      return String(value)
  }
}

/** Returns the initial value for the field's editor. */
export function getEditorValue(field: ExtField, values: Values = {}) {
  const { name, type, attrData } = field
  if (type === 'association_object') {
    const value = values[name] ?? ''
    // In drafts, the value is `{ id, label }`. In records, it is only the label, and the ID is in the linked record.
    return (typeof value === 'object' ? value : { id: getLinkedRecord(values, name)?.id ?? '', label: String(value) }) as AssociationValue
  }
  const linked = attrData && getLinkedRecord(values, attrData.name)
  return linked ? getLinkedValue(field, linked) : toEditorValue(field, values[name])
}

/** Returns the value that an association attribute shows in a form. `linked` is the record that contains the value. */
export function getLinkedValue(field: ExtField, linked: Values) {
  const isText = ['text_ipt', 'multi_text_ipt', 'formula'].includes(field.type)
  return toEditorValue(field, getAttributeValue(field.attrData!, linked)) || (isText ? '无' : '')
}

/** Converts the value of the field's editor to the format that the form submits. */
export function toSubmittedValue({ type }: Pick<ExtField, 'type'>, value: any) {
  switch (type) {
    case 'multi_selector':
      return toKeys(value).join(',')
    case 'file':
    case 'shot':
    case 'sign':
      return Array.isArray(value) ? JSON.stringify(value) : ''
    case 'association_object':
      // If the linked record was deleted, only its name is known. The backend keeps the link if it gets no value.
      return (value as AssociationValue).id || (value.label ? undefined : '')
    case 'num_ipt':
      return finishNumber(value)
    case 'mobile':
      return cleanPhone(String(value ?? ''))
    case 'email':
      // Keyboards add a space after a suggested address.
      return String(value ?? '').trim()
    default:
      return value ?? ''
  }
}
