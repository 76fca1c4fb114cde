import { ref } from 'vue'
import { getByModule } from '@/api/commonConfig'

/**
 * Loads whether the enterprise hides the workshops and production lines of its devices. Undefined until this is known,
 * also after a failure.
 */
export function useHiddenWorkshops() {
  const isHidden = ref<boolean>()
  getByModule({ module: 'maintenance_config' }).then(({ data }) => {
    if (data?.maintenance_config)
      isHidden.value = Boolean(data.maintenance_config.inspection_device_hide_workshop_product_line_info)
  }).catch(reason => console.log('Failed to load the device settings', reason))
  return isHidden
}
