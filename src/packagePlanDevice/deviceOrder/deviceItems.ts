import { mergeWithLatest } from '@/behaviors/mergeWithLatest'
import type { Device, DeviceItem, DeviceOrder } from '@/types/device'
import type { Values } from '@/utils/extFields'

/** A device on an open form, on which its status may have been switched. */
export type ShownDevice = Device & { isSwitched?: boolean }

/**
 * The devices as a form hands them over, with the statuses that somebody has switched there. After a choice of devices each
 * names the team of whoever looks after it.
 */
export function deviceItems(devices: ShownDevice[], withTeam = false): DeviceItem[] {
  return devices.map(({ id, device_status, resp_user, isSwitched }) => ({
    id,
    ...(isSwitched && { device_status_id: device_status?.id }),
    ...(withTeam && resp_user?.team_id && { team_id: resp_user.team_id }),
  }))
}

/**
 * Nobody who leaves a status alone shall start a device that somebody has stopped meanwhile: those are sent as the first of
 * these `devices` has them that tells.
 */
export function withStatuses(items: DeviceItem[], devices: Pick<Device, 'id' | 'device_status'>[]): DeviceItem[] {
  const known = devices.filter(({ device_status }) => device_status?.id)
  return items.map(item => ({ ...item, device_status_id: item.device_status_id ?? known.find(({ id }) => id === item.id)?.device_status!.id }))
}

/** What the selector answered, where a device that was shown already stays as it is. */
export const takeChosen = (shown: ShownDevice[], chosen: Device[]) => chosen.map(device => shown.find(({ id }) => id === device.id) ?? device)

export const devicesOf = ({ device_order_relation_list: rows = [] }: Partial<DeviceOrder>) => rows.flatMap(({ device }) => device ?? [])

/** What is sent of an order or a receipt whose devices nobody has touched. */
export const itemsOf = (order: Partial<DeviceOrder>) => ({ device_items: deviceItems(devicesOf(order)) })

/** Whoever only switches a status has not chosen the devices: a colleague may exchange the others meanwhile. */
const chosen = (order: Values) => ({ ...order, device_items: (order.device_items as DeviceItem[]).map(({ device_status_id, ...item }) => item) })

export function orderByNow(sent: Values, opened: Values, now: Values, earlier: Values[] = []): Values {
  const order = mergeWithLatest(chosen(sent), opened, now, earlier.map(chosen))
  const items = (order.device_items as DeviceItem[]).map(item => (sent.device_items as DeviceItem[]).find(({ id }) => id === item.id) ?? item)
  return { ...order, device_items: withStatuses(items, [now, opened].flatMap(devicesOf)) }
}
