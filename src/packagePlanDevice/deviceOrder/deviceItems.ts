import { asByNow } from '@/behaviors/asByNow'
import type { Device, DeviceItem, DeviceOrder } from '@/types/device'
import type { Values } from '@/utils/extFields'

/** The devices as an order sends them. After a choice of devices each names the team of whoever looks after it. */
export function deviceItems(devices: Pick<Device, 'id' | 'device_status' | 'resp_user'>[], withTeam = false): DeviceItem[] {
  return devices.map(({ id, device_status, resp_user }) => ({
    id,
    device_status_id: device_status?.id,
    ...(withTeam && resp_user?.team_id && { team_id: resp_user.team_id }),
  }))
}

/** What the selector answered, where a device that was shown already stays as it is. */
export const takeChosen = (shown: Device[], chosen: Device[]) => chosen.map(device => shown.find(({ id }) => id === device.id) ?? device)

/** What is sent of an order or a receipt whose devices nobody has touched. */
export const itemsOf = ({ device_order_relation_list: rows = [] }: Partial<DeviceOrder>) => ({ device_items: deviceItems(rows.flatMap(({ device }) => device ?? [])) })

/** Each status stands for itself: whoever switches one device shall not start another one that somebody has stopped meanwhile. */
export function statusesByNow(sent: DeviceItem[], opened: DeviceItem[], now: DeviceItem[]): DeviceItem[] {
  const statusIn = (items: DeviceItem[], wanted: number) => items.find(({ id }) => id === wanted)?.device_status_id
  return sent.map(item => item.device_status_id === statusIn(opened, item.id)
    ? { ...item, device_status_id: statusIn(now, item.id) ?? item.device_status_id }
    : item)
}

export function orderByNow(sent: Values, opened: Values, now: Values, earlier?: Values[]): Values {
  const order = asByNow(sent, opened, now, earlier)
  return { ...order, device_items: statusesByNow(order.device_items, opened.device_items, now.device_items) }
}
