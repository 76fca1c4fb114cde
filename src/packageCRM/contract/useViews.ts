import { computed, ref, shallowRef } from 'vue'
import { loadExtensionFields } from '@/api/common'
import { customerContractStatusCount } from '@/api/customerContract'
import { filterViewDetail, filterViewListByPermission } from '@/api/produce'
import { getFailure, useAsyncData } from '@/behaviors/useAsyncData'
import type { Failure } from '@/behaviors/useAsyncData'
import type { Condition, FilterItem } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import { trackLoading } from '@/state/pendingActions'
import type { FieldDefinition } from '@/types/common'
import type { FilterView } from '@/types/crm'
import { cardConfig } from './contractList'
import { addCounts, getConditions, getHiddenColumns, getQuickFilters } from './views'
import type { SelectedOptions } from './views'

/** Manages the saved views of the contract list, and the quick filters of the current view. */
export function useViews() {
  const views = shallowRef<Pick<FilterView, 'id' | 'name'>[]>()
  const failed = ref<Failure>(false)
  let fields: FieldDefinition[] = []

  const viewId = ref<number>()
  const view = shallowRef<FilterView>()
  const selectedOptions = shallowRef<SelectedOptions>({})
  let viewLoading: Promise<unknown> = Promise.resolve()

  const filters = computed(() => view.value ? getQuickFilters(view.value, fields) : [])
  const conditions = computed(() => getConditions(filters.value, selectedOptions.value))
  const { data: counts, load: loadCounts, reload: reloadCounts } = useAsyncData(async () =>
    (await customerContractStatusCount({ filter_view_id: viewId.value!, ...conditions.value })).data)

  async function load() {
    failed.value = false
    try {
      const { data } = await filterViewListByPermission({ type: Enums.LIST_PERMISSION.CONTRACT.v })
      if (data.length)
        fields = (await loadExtensionFields('customer_contract')).data
      views.value = data
      if (data.length)
        setView(data[0].id)
    }
    catch (reason) {
      console.log('Failed to load the views', reason)
      failed.value = getFailure(reason)
    }
  }

  async function loadView(id: number) {
    const response = await filterViewDetail({ id }).catch(reason => console.log('Failed to load the view', reason))
    if (id !== viewId.value || !response)
      return
    view.value = response.data
    reloadCounts()
  }

  function setView(id: number) {
    viewId.value = id
    view.value = undefined
    selectedOptions.value = {}
    viewLoading = trackLoading(() => loadView(id))
  }

  function setFilter(name: string, value: number) {
    selectedOptions.value = { ...selectedOptions.value, [name]: value }
    loadCounts()
  }

  /** Resets the quick filters that the user has also set in the filter panel. Selecting "全部" there counts, too. */
  function resetOverriddenFilters(condition: Condition, items: FilterItem[]) {
    const selected = Object.entries(selectedOptions.value)
    const isAll = (name: string) => items.some(({ dataIndex, value }) => dataIndex === name && value === 0)
    const remaining = selected.filter(([name]) => !(name in condition || `${name}_start` in condition || isAll(name)))
    if (remaining.length === selected.length)
      return
    selectedOptions.value = Object.fromEntries(remaining)
    loadCounts()
  }

  return {
    views,
    failed,
    load,
    viewId,
    setView,
    filters: computed(() => addCounts(filters.value, counts.value)),
    selectedOptions,
    setFilter,
    resetOverriddenFilters,
    loadCounts,
    conditions,
    hiddenColumns: computed(() => view.value ? getHiddenColumns(view.value, cardConfig) : []),
    /** Resolves when the current view has been loaded, or has failed to load. */
    whenViewLoaded: () => viewLoading,
  }
}
