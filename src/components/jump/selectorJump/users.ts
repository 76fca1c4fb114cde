import type { Named } from '../../workChat/names'

export type UserId = number | string

/** What a user selector answers; without a value the choice was cleared. */
export interface UserAnswer {
  value?: UserId | UserId[] | null
  valueStr?: string | string[] | null
  item?: Named | Named[]
}

export const hasUsers = (value: unknown) => Boolean(value) && String(value) !== ''

export const holdsUser = (value: unknown, id: unknown) => [value].flat().some(held => String(held) === String(id))

export const toList = (text?: string | string[] | null) => Array.isArray(text) ? text : (text ?? '').split(',').filter(Boolean)

export const toText = (text?: string | string[] | null) => toList(text).join(',')

/** What a selector starts with. Several ids mean nothing to it without their names, so it then starts with nothing chosen. */
export function startChoice(value: unknown, names: string | string[], isMulti: boolean) {
  if (!isMulti || !hasUsers(value))
    return { value, valueStr: toText(names) }
  if (!hasUsers(names))
    console.log('请提供选中项显示内容')
  return { value: hasUsers(names) ? value : null, valueStr: toList(names) }
}
