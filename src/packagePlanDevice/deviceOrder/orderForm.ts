import { dataPermission } from '@/state/permissions'
import { term } from '@/state/terms'
import type { FieldDefinition, NamedOption } from '@/types/common'
import type { Device, DeviceOrder } from '@/types/device'
import type { UserRecord } from '@/types/user'
import type { Values } from '@/utils/extFields'
import { read } from '@/host/storage'
import { getFirstProblem } from '@/utils/validate'
import type { FormRule, Problem } from '@/utils/validate'

/** Ways to assign a new order. */
export const dispatchTarget = { users: 0, team: 1, nobody: 2 }

const scopeAll = 3

/** Returns the user's scope for managing orders (see `$auth`). It is always 3 if they can view all orders. */
const getOrderScope = () => dataPermission('deviceOrder.view') === scopeAll ? scopeAll : dataPermission('deviceOrder.manage')

/**
 * Returns the ID of the team that a new order is assigned to by default: the team that it belongs to, or the first of
 * `teams` if the user can't assign orders to it.
 */
export function getDefaultTargetId(teamId?: number | null, teams: NamedOption[] = []) {
  const canAssign = getOrderScope() === scopeAll || teams.some(({ id }) => id === teamId)
  return canAssign ? teamId : teams[0]?.id ?? teamId
}

const getOwnTeam = () => [read<UserRecord>('user')?.team ?? []].flat()[0]

/** Returns the name of the team whose devices the user can select, or an empty string if there is no limit. */
export const getTeamLimit = () => [1, 2].includes(getOrderScope()) ? getOwnTeam()?.name : ''

export function getInitialOrder(): Partial<DeviceOrder> {
  const team = getOwnTeam()
  return { belong_team_id: team?.id, belong_team: team }
}

export const severalTeamsMessage = '一个维修工单中不能同时存在多个团队的设备'

export const haveSeveralTeams = (devices: Device[]) => new Set(devices.map(({ team_id, resp_user }) => team_id ?? resp_user?.team_id)).size > 1

const faultRules: FormRule[] = [{ name: 'profile', label: '故障描述', type: 'text_ipt', must_fill: 1 }]

/**
 * Returns the first validation error. `devices` are those that the user has selected in this form. `dispatch` is
 * undefined if the form doesn't assign the order.
 */
export function checkOrder(values: Values, fields: FieldDefinition[], devices: Device[], dispatch?: number): Problem | undefined {
  const checks: [isFine: boolean, name: string, msg: string][] = [
    [values.belong_team_id, 'belong_team_id', '请选择团队'],
    [values.device_items.length, 'device_items', `请选择${term('device.name')}`],
    [dispatch !== dispatchTarget.users || values.handler_ids?.length, 'handler_ids', '请选择处理人'],
    [dispatch !== dispatchTarget.team || values.dispatch_team_id, 'dispatch_team_id', '请选择处理团队'],
    [!haveSeveralTeams(devices), 'device_items', severalTeamsMessage],
  ]
  const failedCheck = checks.find(([isFine]) => !isFine)
  return failedCheck ? { name: failedCheck[1], msg: failedCheck[2] } : getFirstProblem(values, faultRules, fields)
}
