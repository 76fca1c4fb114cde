import { dataPermission } from '@/state/permissions'
import { term } from '@/state/terms'
import type { Device } from '@/types/device'
import type { UserRecord } from '@/types/user'
import type { Values } from '@/utils/extFields'
import { read } from '@/host/storage'
import type { FormRule } from '@/utils/validate'

const scopeOwn = 1
const scopeAll = 3

/**
 * Whether the first selectable team is the default for new devices. For users who manage the devices of all teams, the
 * default is their own team.
 */
export const defaultsToFirstTeam = () => dataPermission('device.manage') !== scopeAll

/**
 * Returns the initial values of a new device. Users who can only manage their own devices become the responsible user.
 */
export function getInitialDevice(): Partial<Device> {
  const user = read<UserRecord>('user')
  const team = [user?.team ?? []].flat()[0]
  return {
    team,
    team_id: team?.id,
    ...user && dataPermission('device.manage') === scopeOwn && { resp_user_id: user.id, resp_user: user },
  }
}

/** Returns the validation rules. All of these fields are required. */
export function getFormRules(): FormRule[] {
  const deviceTerm = term('device.name')
  return [
    { name: 'name', label: `${deviceTerm}名称` },
    { name: 'device_status', label: `${deviceTerm}状态`, isSelect: true },
    { name: 'category_path_ids', label: `${deviceTerm}类别`, isSelect: true },
    { name: 'team_id', label: '团队', isSelect: true },
    { name: 'resp_user_id', label: '负责人', isSelect: true },
  ].map(rule => ({ ...rule, must_fill: 1 }))
}

/**
 * Converts form values to request parameters. If the enterprise hides workshops and production lines, their stored
 * values are kept.
 */
export function toRequest(stored: Partial<Device>, values: Values) {
  const { device_status, category_path_ids = [], workshop_path_ids = stored.workshop_path_ids, ...rest } = values
  return {
    produce_line_id: stored.produce_line_id ?? '',
    ...rest,
    device_status_id: device_status?.id,
    category_id: category_path_ids.slice(-1)[0],
    workshop_id: workshop_path_ids?.slice(-1)[0] ?? '',
  }
}
