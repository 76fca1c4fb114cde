import { input, picker, radio, toOptions } from '@/components/filterPanel/items'
import type { FilterItem } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { MaintenanceType } from '@/types/inspection'

const { MAINTENANCE, SINGLE } = Enums.MAINTENANCE_TYPE

/**
 * Returns the items if the list shows devices, otherwise an empty array. It isn't enough to hide them with
 * `default: false`, because some pages store one choice of visible items for both devices and products.
 */
export const onlyForDevices = (kind: MaintenanceType, items: FilterItem[]) => kind === MAINTENANCE.v ? items : []

/** Like `onlyForDevices`, but for lists of products. */
export const onlyForProducts = (kind: MaintenanceType, items: FilterItem[]) => kind === SINGLE.v ? items : []

export function createTeamFilter(loadTeams: () => Promise<{ data: unknown[] }>, dataIndex = 'belong_team_id') {
  return picker('团队', dataIndex, async () => ({ options: (await loadTeams()).data }))
}

export function createTimeFilter(): FilterItem {
  return {
    title: '执行时间',
    dataIndex: 'exec_time',
    searchKey: 'exec_time',
    type: 'time_picker',
    default: true,
    startK: 'exec_time_start',
    endK: 'exec_time_end',
  }
}

export function createScopeFilter() {
  return radio('显示范围', 'belonging', [], { options: toOptions(...Object.values(Enums.INSPECTION_PLAN_RANGE).map(({ name }) => name)) })
}

export const createResultFilter = () => radio('检查项', 'is_exception', ['异常', '正常'])

export const createResponsibleFilter = () => input('执行人/执行团队', 'duty_name', '执行人名/执行团队/简拼')
