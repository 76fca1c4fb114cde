import { computed, ref, shallowRef, watch } from 'vue'
import type { ExtField } from '@/types/common'
import { read } from '@/host/storage'
import { deselectPresets } from './itemValues'
import { buildItems, resetItem } from './filterModel'
import type { FilterItem } from './types'
import { isShown, storageKey } from './visibility'
import type { VisibleChoice } from './visibility'

export interface FilterSource {
  visible?: boolean
  screenConfig: FilterItem[]
  fieldList: ExtField[]
  moduleName: string
  filterJsonData: unknown
  noNoduleName?: boolean
  isMall?: boolean
}

export async function loadItem(item: FilterItem) {
  const { load } = item
  if (!load)
    return
  item.load = undefined
  item.isLoading = true
  try {
    Object.assign(item, await load())
  }
  catch (reason) {
    console.log('Failed to load the filter options', reason)
    item.load = load
  }
  item.isLoading = false
}

/**
 * Provides the items of a filter sheet. Updates them when the page's items, the extension fields or the user's choice
 * of visible items change.
 */
export function useFilterItems(source: FilterSource) {
  const items = ref<FilterItem[]>([])
  const latest = shallowRef<VisibleChoice['latest']>()

  function rebuild() {
    if (source.noNoduleName || !source.isMall)
      items.value = buildItems(source.screenConfig, source.noNoduleName ? [] : source.fieldList, items.value)
  }

  watch(() => [...source.screenConfig, ...source.fieldList], rebuild, { immediate: true })
  watch(() => items.value.find(({ searchKey }) => searchKey === 'createDate')?.value, created => deselectPresets(items.value, created))
  watch(() => source.moduleName, () => { latest.value = undefined })

  watch(() => source.visible && [...items.value], open => open && open.forEach(loadItem), { immediate: true })

  const choice = computed<VisibleChoice>(() => source.noNoduleName
    ? {}
    : { latest: latest.value, saved: source.filterJsonData, stored: read(storageKey(source.moduleName)) })
  const isField = ({ dataIndex }: FilterItem) => source.fieldList.some(({ name }) => name === dataIndex)
  const shown = computed(() => items.value.filter(item => isShown(item, isField(item), choice.value)))

  /**
   * Items that filter the list: the visible ones, and the creation date if a date preset has set it, even if it is
   * hidden.
   */
  const asked = computed(() => {
    const hasPreset = shown.value.some(({ type, value }) => type === 'only-data-radio-button' && value)
    return items.value.filter(item => shown.value.includes(item) || (hasPreset && item.searchKey === 'createDate'))
  })

  /** Applies the user's choice of visible items, and resets items that no longer filter the list. */
  function show(chosen: FilterItem[]) {
    latest.value = chosen
    items.value.filter(item => !asked.value.includes(item)).forEach(resetItem)
  }

  return { items, shown, asked, rebuild, show }
}
