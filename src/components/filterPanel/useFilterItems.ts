import { computed, ref, shallowRef, watch } from 'vue'
import type { ExtField } from '@/types/common'
import { read } from '@/host/storage'
import { leavePresets } from './choices'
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

export async function fill(item: FilterItem) {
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

/** The conditions that a sheet works on: they follow the page's items, its fields and the person's choice. */
export function useFilterItems(source: FilterSource) {
  const items = ref<FilterItem[]>([])
  const latest = shallowRef<VisibleChoice['latest']>()

  function rebuild() {
    if (source.noNoduleName || !source.isMall)
      items.value = buildItems(source.screenConfig, source.noNoduleName ? [] : source.fieldList, items.value)
  }

  watch(() => [...source.screenConfig, ...source.fieldList], rebuild, { immediate: true })
  watch(() => items.value.find(({ searchKey }) => searchKey === 'createDate')?.value, created => leavePresets(items.value, created))
  watch(() => source.moduleName, () => { latest.value = undefined })

  watch(() => source.visible && [...items.value], open => open && open.forEach(fill), { immediate: true })

  const choice = computed<VisibleChoice>(() => source.noNoduleName
    ? {}
    : { latest: latest.value, saved: source.filterJsonData, stored: read(storageKey(source.moduleName)) })
  const isField = ({ dataIndex }: FilterItem) => source.fieldList.some(({ name }) => name === dataIndex)
  const shown = computed(() => items.value.filter(item => isShown(item, isField(item), choice.value)))

  /** What shows is asked for, and the days that a preset has written into a condition, even if that one is hidden. */
  const asked = computed(() => {
    const hasPreset = shown.value.some(({ type, value }) => type === 'only-data-radio-button' && value)
    return items.value.filter(item => shown.value.includes(item) || (hasPreset && item.searchKey === 'createDate'))
  })

  /** Takes over which conditions show. Whatever is not asked for any more forgets its value. */
  function show(chosen: FilterItem[]) {
    latest.value = chosen
    items.value.filter(item => !asked.value.includes(item)).forEach(resetItem)
  }

  return { items, shown, asked, rebuild, show }
}
