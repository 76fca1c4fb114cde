import { ref } from 'vue'
import { batchGetByModule, deviceStatus } from '@/api/dropdown'
import { useOptions } from '@/behaviors/useOptions'

/**
 * Loads the device statuses. `canSwitch` is whether users can change the status of a device. The enterprise can disable
 * this, so that the status only depends on the repair orders of the device.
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
