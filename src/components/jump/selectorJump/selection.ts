import type { NamedRecord } from '../../workChat/names'

export type RecordId = number | string

/** Result of a user selector. Without `value`, the selection was cleared. */
export interface UserSelection {
  value?: RecordId | RecordId[] | null
  valueStr?: string | string[] | null
  item?: NamedRecord | NamedRecord[]
}

/** Whether anything is selected. An empty array counts as no selection. */
export const isFilled = (value: unknown) => Boolean(value) && String(value) !== ''

export const includesUser = (value: unknown, id: unknown) => [value].flat().some(selectedId => String(selectedId) === String(id))

export const toList = (text?: string | string[] | null) => Array.isArray(text) ? text : (text ?? '').split(',').filter(Boolean)

export const toText = (text?: string | string[] | null) => toList(text).join(',')

/**
 * Returns the initial selection for a selector. With `isMulti`, no IDs are passed if there are no names, because the
 * selector couldn't show them.
 */
export function toInitialSelection(value: unknown, names: string | string[], isMulti: boolean) {
  if (!isMulti || !isFilled(value))
    return { value, valueStr: toText(names) }
  if (!isFilled(names))
    console.log('请提供选中项显示内容')
  return { value: isFilled(names) ? value : null, valueStr: toList(names) }
}
