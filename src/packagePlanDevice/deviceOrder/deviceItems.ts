import { mergeWithLatest } from '@/behaviors/mergeWithLatest'
import type { Device, DeviceItem, DeviceOrder } from '@/types/device'
import type { Values } from '@/utils/extFields'

/** Device in a form. `isSwitched` is set if the user has switched its status. */
export type FormDevice = Device & { isSwitched?: boolean }

/**
 * Returns the form value for a list of devices. Only contains the statuses that the user has switched. `withTeam` adds
 * the team of each device's responsible user.
 */
export function toDeviceItems(devices: FormDevice[], withTeam = false): DeviceItem[] {
  return devices.map(({ id, device_status, resp_user, isSwitched }) => ({
    id,
    ...(isSwitched && { device_status_id: device_status?.id }),
    ...(withTeam && resp_user?.team_id && { team_id: resp_user.team_id }),
  }))
}

/**
 * Adds the status of devices that the user hasn't switched, because requests contain the status of every device. If
 * `devices` contains several versions of a device, the first one is used. Pass the latest one first, otherwise the form
 * would undo changes by colleagues.
 */
export function addMissingStatuses(items: DeviceItem[], devices: Pick<Device, 'id' | 'device_status'>[]): DeviceItem[] {
  const devicesWithStatus = devices.filter(({ device_status }) => device_status?.id)
  return items.map(item => ({
    ...item,
    device_status_id: item.device_status_id ?? devicesWithStatus.find(({ id }) => id === item.id)?.device_status!.id,
  }))
}

/** Returns the selected devices. Devices that are already in the form keep their switched status. */
export function mergeSelection(formDevices: FormDevice[], selectedDevices: Device[]) {
  return selectedDevices.map(device => formDevices.find(({ id }) => id === device.id) ?? device)
}

export const getDevices = ({ device_order_relation_list: rows = [] }: Partial<DeviceOrder>) => rows.flatMap(({ device }) => device ?? [])

/** Returns the form value for the devices of a stored order. */
export const getUneditedDeviceValues = (order: Partial<DeviceOrder>) => ({ device_items: toDeviceItems(getDevices(order)) })

/**
 * Removes the statuses before merging. Otherwise, a switched status would count as a change of the device list, and the
 * latest list would be ignored.
 */
function removeStatuses(order: Values) {
  return { ...order, device_items: (order.device_items as DeviceItem[]).map(({ device_status_id, ...item }) => item) }
}

/**
 * Like `mergeWithLatest`, but merges the list of devices separately from their statuses. Devices keep the status that
 * the user has switched. Otherwise, devices of the stored order get their latest status, and newly selected ones none.
 */
export function mergeOrder(edited: Values, original: Values, latest: Values, attempts: Values[] = []): Values {
  const order = mergeWithLatest(removeStatuses(edited), original, latest, attempts.map(removeStatuses))
  const items = (order.device_items as DeviceItem[]).map(item =>
    (edited.device_items as DeviceItem[]).find(({ id }) => id === item.id) ?? item)
  return { ...order, device_items: addMissingStatuses(items, [latest, original].flatMap(getDevices)) }
}
