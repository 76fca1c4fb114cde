import type { Device, DeviceItem } from '@/types/device'

/** The devices as an order sends them. After a choice of devices each names the team of whoever looks after it. */
export function deviceItems(devices: Device[], withTeam = false): DeviceItem[] {
  return devices.map(({ id, device_status, resp_user }) => ({
    id,
    device_status_id: device_status?.id,
    ...(withTeam && resp_user?.team_id && { team_id: resp_user.team_id }),
  }))
}

/** What the selector answered, where a device that was shown already stays as it is. */
export const takeChosen = (shown: Device[], chosen: Device[]) => chosen.map(device => shown.find(({ id }) => id === device.id) ?? device)
