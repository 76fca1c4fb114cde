import { computed, ref, shallowRef, watch } from 'vue'
import type { ExtField } from '@/types/common'
import { read } from '@/host/storage'
import { deselectPresets } from './itemValues'
import { buildItems, resetItem } from './filterModel'
import type { FilterItem } from './types'
import { getStorageKey, isItemVisible } from './visibility'
import type { VisibleChoice } from './visibility'

export interface FilterProps {
  visible?: boolean
  /** The page's own items. */
  screenConfig: FilterItem[]
  /** Extension fields, which become further items. */
  fieldList: ExtField[]
  moduleName: string
  filterJsonData: unknown
  /** Only uses the page's own items, and ignores the user's choice of visible items. */
  noNoduleName?: boolean
  /** Leaves the filter empty, unless `noNoduleName` is set. */
  isMall?: boolean
}

/** Loads the item's options, unless they are already loaded or loading. */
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
export function useFilterItems(props: FilterProps) {
  const items = ref<FilterItem[]>([])
  const latest = shallowRef<VisibleChoice['latest']>()

  function rebuild() {
    if (props.noNoduleName || !props.isMall)
      items.value = buildItems(props.screenConfig, props.noNoduleName ? [] : props.fieldList, items.value)
  }

  watch(() => [...props.screenConfig, ...props.fieldList], rebuild, { immediate: true })
  watch(
    () => items.value.find(({ searchKey }) => searchKey === 'createDate')?.value,
    creationRange => deselectPresets(items.value, creationRange),
  )
  watch(() => props.moduleName, () => { latest.value = undefined })

  watch(() => props.visible && [...items.value], itemsToLoad => itemsToLoad && itemsToLoad.forEach(loadItem), { immediate: true })

  const choice = computed<VisibleChoice>(() => props.noNoduleName
    ? {}
    : { latest: latest.value, saved: props.filterJsonData, stored: read(getStorageKey(props.moduleName)) })
  const isField = ({ dataIndex }: FilterItem) => props.fieldList.some(({ name }) => name === dataIndex)
  const visibleItems = computed(() => items.value.filter(item => isItemVisible(item, isField(item), choice.value)))

  /**
   * Items that filter the list: the visible ones, and the creation date if a date preset has set it, even if it is
   * hidden.
   */
  const activeItems = computed(() => {
    const hasPreset = visibleItems.value.some(({ type, value }) => type === 'only-data-radio-button' && value)
    return items.value.filter(item => visibleItems.value.includes(item) || (hasPreset && item.searchKey === 'createDate'))
  })

  /** Applies the user's choice of visible items, and resets items that no longer filter the list. */
  function setVisibleItems(latestChoice: FilterItem[]) {
    latest.value = latestChoice
    items.value.filter(item => !activeItems.value.includes(item)).forEach(resetItem)
  }

  return { items, visibleItems, activeItems, rebuild, setVisibleItems }
}
