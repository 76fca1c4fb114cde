import { parseTwice } from '@/utils/json'
import type { FilterItem } from './types'

type Chosen = Pick<FilterItem, 'dataIndex' | 'default'>[]

/** A person's choice of visible conditions: the backend keeps it for every device, and each device a copy of its last one. */
export interface VisibleChoice {
  /** What the person has chosen since the page opened. */
  latest?: Chosen
  /** `json_data` of the backend, a JSON text in a JSON text. It counts for the page's own conditions. */
  saved?: unknown
  /** The copy on the device. It counts for configured fields, which follow `saved` where there is no copy. */
  stored?: Chosen
}

export const storageKey = (moduleName: string) => `${moduleName}filter-config`

/** Where nobody has chosen yet, the page decides about its own conditions, and configured fields show. */
export function isShown(item: FilterItem, isField: boolean, { latest, saved, stored }: VisibleChoice): boolean {
  const chosen = latest?.find(({ dataIndex }) => dataIndex === item.dataIndex)
  if (chosen)
    return Boolean(chosen.default)
  if (isField && Array.isArray(stored))
    return Boolean(stored.find(({ dataIndex }) => dataIndex === item.dataIndex)?.default)
  const entries = parseTwice<{ searchKey?: string, isShow?: boolean }[]>(saved)
  if (!Array.isArray(entries))
    return isField || Boolean(item.default)
  const entry = entries.find(({ searchKey }) => searchKey && searchKey === item.searchKey)
  return Boolean(entry ? entry.isShow : item.default)
}

/** What the backend keeps of a choice. */
export const toSaved = (items: FilterItem[]) => items.map(item => ({ searchKey: item.searchKey, isShow: Boolean(item.default) }))

/** What the device keeps of it. */
export const toStored = (items: FilterItem[]) => items.map(({ dataIndex, default: shown }) => ({ dataIndex, default: Boolean(shown) }))

export interface ConditionGroup {
  title: string
  items: FilterItem[]
}

/**
 * The conditions as the person chooses among them: the page's own first, then those of each module.
 * A field that names no module is offered nowhere.
 */
export function groupItems(items: FilterItem[], isField: (item: FilterItem) => boolean): ConditionGroup[] {
  const modules = [...new Set(items.map(item => item.filter_module_name ?? ''))]
  return modules.map((module) => {
    const own = items.filter(item => (item.filter_module_name ?? '') === module)
    const [fields, others] = [own.filter(isField), own.filter(item => !isField(item))]
    return module ? { title: '扩展字段', items: [...others, ...fields] } : { title: '', items: others }
  })
}
