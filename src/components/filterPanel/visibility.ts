import { parseNestedJson } from '@/utils/json'
import type { FilterItem } from './types'

type ItemVisibility = Pick<FilterItem, 'dataIndex' | 'default'>

/**
 * The user's choice of visible filter items. The backend stores it for all phones of the user. The phone on
 * which it was made also stores a copy.
 */
export interface VisibleChoice {
  /** Choice that the user has made since the page was opened. */
  latest?: ItemVisibility[]
  /** `json_data` from the backend, encoded as JSON twice. Applies to the page's own items. */
  saved?: unknown
  /** Copy on the phone. Applies to extension fields. If there is no copy, `saved` applies to them, too. */
  stored?: ItemVisibility[]
}

export const getStorageKey = (moduleName: string) => `${moduleName}filter-config`

/**
 * Whether an item is visible. If the user hasn't chosen yet, extension fields are visible, and the page's own items if
 * `default` is set.
 */
export function isItemVisible(item: FilterItem, isField: boolean, { latest, saved, stored }: VisibleChoice): boolean {
  const latestEntry = latest?.find(({ dataIndex }) => dataIndex === item.dataIndex)
  if (latestEntry)
    return Boolean(latestEntry.default)
  if (isField && Array.isArray(stored))
    return Boolean(stored.find(({ dataIndex }) => dataIndex === item.dataIndex)?.default)
  const entries = parseNestedJson<{ searchKey?: string, isShow?: boolean }[]>(saved)
  if (!Array.isArray(entries))
    return isField || Boolean(item.default)
  const entry = entries.find(({ searchKey }) => searchKey && searchKey === item.searchKey)
  return Boolean(entry ? entry.isShow : item.default)
}

/** Converts the choice for the backend. */
export const toBackend = (items: FilterItem[]) => items.map(item => ({ searchKey: item.searchKey, isShow: Boolean(item.default) }))

/** Converts the choice for the phone's storage. */
export function toPhoneStorage(items: FilterItem[]) {
  return items.map(({ dataIndex, default: isVisible }) => ({ dataIndex, default: Boolean(isVisible) }))
}

export interface ItemGroup {
  title: string
  items: FilterItem[]
}

/**
 * Groups the items by module, for the sheet in which the user chooses the visible ones. Extension fields without a
 * module are omitted.
 */
export function groupItems(items: FilterItem[], isField: (item: FilterItem) => boolean): ItemGroup[] {
  const modules = [...new Set(items.map(item => item.filter_module_name ?? ''))]
  return modules.map((module) => {
    const moduleItems = items.filter(item => (item.filter_module_name ?? '') === module)
    const [fields, others] = [moduleItems.filter(isField), moduleItems.filter(item => !isField(item))]
    return module ? { title: '扩展字段', items: [...others, ...fields] } : { title: '', items: others }
  })
}
