import { ref, watch } from 'vue'
import type { ExtField } from '@/types/common'
import { read } from '@/utils/storage'
import { buildItems, resetItem } from './filterModel'
import type { FilterItem } from './types'
import { savedText, storageKey } from './visibility'

export interface FilterSource {
  screenConfig: FilterItem[]
  fieldList: ExtField[]
  moduleName: string
  filterJsonData: unknown
  noNoduleName?: boolean
  isMall?: boolean
}

/** The conditions that a sheet works on: they follow the page's items, its fields and the person's choice. */
export function useFilterItems(source: FilterSource) {
  const items = ref<FilterItem[]>([])
  /** What the person has chosen since the page asked the backend for the choice. */
  let latest: string | undefined

  function build(before: FilterItem[]) {
    if (source.noNoduleName)
      items.value = buildItems(source.screenConfig, [], {}, before)
    else if (!source.isMall)
      items.value = buildItems(source.screenConfig, source.fieldList, { saved: latest ?? source.filterJsonData, stored: read(storageKey(source.moduleName)) }, before)
  }

  const rebuild = () => build(items.value)

  watch(() => [...source.screenConfig, ...source.fieldList], rebuild, { immediate: true })
  watch(() => [source.moduleName, source.filterJsonData], () => {
    latest = undefined
    // Copies, so that every item counts as new and takes the choice that has arrived.
    build(items.value.map(item => ({ ...item })))
  })

  /** Takes over which conditions show. Whatever is hidden forgets its value. */
  function show(chosen: FilterItem[]) {
    latest = savedText(chosen)
    for (const item of items.value) {
      item.default = Boolean(chosen.find(({ dataIndex }) => dataIndex === item.dataIndex)?.default)
      if (!item.default)
        resetItem(item)
    }
  }

  return { items, rebuild, show }
}
