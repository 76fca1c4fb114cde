import { ref } from 'vue'
import { getByModule } from '@/api/commonConfig'
import type { FilterItem } from '@/components/filterPanel/types'

/**
 * Loads whether the enterprise hides the workshops and production lines of its devices. Undefined while loading, after
 * a failure, and if the enterprise has no maintenance settings.
 */
export function useHiddenWorkshops() {
  const isHidden = ref<boolean>()
  getByModule({ module: 'maintenance_config' }).then(({ data }) => {
    if (data?.maintenance_config)
      isHidden.value = Boolean(data.maintenance_config.inspection_device_hide_workshop_product_line_info)
  }).catch(reason => console.log('Failed to load the maintenance settings', reason))
  return isHidden
}

/** Removes the items for workshops and production lines from a filter. */
export function removeWorkshopFilters(items: FilterItem[]) {
  return items.filter(({ searchKey = '' }) => !['workshop', 'produce_line_id'].includes(searchKey))
}
