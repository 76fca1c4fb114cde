import { ref } from 'vue'
import { batchGetByModule, deviceStatus } from '@/api/dropdown'
import { useOptions } from '@/behaviors/useOptions'

/**
 * Loads the device statuses. `canSwitch` is false if the backend sets the status of devices according to their repair
 * orders, which is a setting of the enterprise.
 */
export function useDeviceStatuses() {
  const statuses = useOptions(deviceStatus)
  const canSwitch = ref(false)

  statuses.load()
  batchGetByModule({ module_name_array: ['maintenance_config'] })
    .then(({ data }) => { canSwitch.value = !data?.maintenance_config?.device_status_is_it_based_on_work_order })
    .catch((reason) => {
      console.log('Failed to load the device settings', reason)
      canSwitch.value = true
    })

  return { statuses, canSwitch }
}
