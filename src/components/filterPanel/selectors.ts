import { openPage } from '@/behaviors/pageChannel'
import { label } from '@/state/terms'
import { getDisplayName } from '../workChat/names'
import type { NamedRecord } from '../workChat/names'
import type { FilterItem } from './types'

interface SelectorResult {
  value?: unknown
  valueStr?: string | string[]
  item?: NamedRecord
  itemList?: unknown[]
}

const routes: Partial<Record<FilterItem['type'], string>> = {
  'work-chat-user-name': '/packageSelector/UserSelector',
  'customer-name': '/packageSelector/CustomerSelector',
}

/** Stores the selected record in the item. Does nothing if the selector's result has no record. */
export function setRecord(item: FilterItem, record: SelectorResult['item']) {
  if (record) {
    Object.assign(item, {
      value: record.id,
      options: { id: record.id, name: record.name, real_name: getDisplayName(record, true), suite_user_id: record.suite_user_id },
    })
  }
}

/** Opens the selector for a user, a customer or linked records. */
export function openSelector(item: FilterItem) {
  const route = routes[item.type]
  if (route) {
    return openPage(route, { channelValue: { valueStr: [] } }, {
      changeBack: ({ item: record }: SelectorResult) => setRecord(item, record),
    })
  }
  const initialState = { value: item, isMulti: true, valueStr: item.options?.names ?? [], valueItem: item.value || [] }
  openPage(`/packageSelector/AssociationObjectSelector?pageName=${encodeURIComponent(label(item.title))}`, { channelValue: initialState }, {
    changeBack({ itemList, value, valueStr = [] }: SelectorResult) {
      const names = [valueStr].flat()
      if (itemList)
        Object.assign(item, { value, options: { id: value, names, real_name: names.join(',') } })
    },
  })
}
