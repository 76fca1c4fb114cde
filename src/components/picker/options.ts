import { isRemovedOption } from '@/utils/extFields/values'
import { isDisabled } from '@/utils/records'

export type Option = Record<string, any>
export type Key = string | number

/** Whether the user can select an option. Options without `is_enable` can be selected unless they are removed. */
export const isOffered = (option: Option) => 'is_enable' in option ? isEnabled(option) : !isRemovedOption(option)

export const isEnabled = (option: Option) => !isDisabled(option)

export const isNotRemoved = (option: Option) => !isRemovedOption(option)

/** Compares keys as strings, because those from URLs and forms are strings. */
export const isSameKey = (a: unknown, b: unknown) => String(a) === String(b)

interface Selection {
  /** Keys of the selected options. 0 and empty keys mean that nothing is selected. */
  selectedKeys: (Key | null | undefined)[]
  /** Stored options. Selected options are shown with these labels, even if `options` is loading or has other labels. */
  storedOptions?: (Option | null | undefined)[] | Option | null
  /** Names of the properties with the value and the label of an option. */
  names: { value: string, label: string }
  isOffered: (option: Option) => boolean
}

/**
 * Returns the offered options, and before them the selected ones that are no longer offered, so that they stay selected
 * until the user changes them. While `options` is loading, only selected options with a label are returned.
 */
export function getShownOptions(
  options: Option[] | undefined,
  { selectedKeys, storedOptions, names: { value, label }, isOffered }: Selection,
): Option[] {
  const find = (rows: Option[], key: unknown) => rows.find(row => isSameKey(row[value], key))
  const offeredOptions = (options ?? []).filter(isOffered)
  const labeledOptions = [...[storedOptions ?? []].flat().flatMap(record => record ?? []), ...options ?? []].filter(row => row[label])
  const selectedOptions = selectedKeys
    .filter(key => Number(key ?? 0) !== 0)
    .flatMap(key => find(labeledOptions, key) ?? (options ? { [value]: key, [label]: '已失效' } : []))
  return [
    ...selectedOptions.filter(option => !find(offeredOptions, option[value])),
    ...offeredOptions.map(option => find(selectedOptions, option[value]) ?? option),
  ]
}
