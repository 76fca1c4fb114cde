import { input, radio, record, toOptions } from '@/components/filterPanel/items'
import type { FilterItem } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { MaintenanceType } from '@/types/inspection'

/**
 * Returns `items` if the list shows the kind of work that they are for, otherwise an empty array. Leaves them out instead
 * of hiding them, because the user's selection of visible conditions may be stored for both kinds.
 */
export const onlyForKind = (kind: MaintenanceType, itemsKind: MaintenanceType, items: FilterItem[]) => kind === itemsKind ? items : []

export const createTeamFilter = (loadTeams: () => Promise<{ data: unknown[] }>, dataIndex = 'belong_team_id') => record('团队', dataIndex, async () => ({ options: (await loadTeams()).data }))

export const createTimeFilter = (): FilterItem => ({ title: '执行时间', dataIndex: 'exec_time', searchKey: 'exec_time', type: 'time_picker', default: true, startK: 'exec_time_start', endK: 'exec_time_end' })

export const createScopeFilter = () => radio('显示范围', 'belonging', [], { options: toOptions(...Object.values(Enums.INSPECTION_PLAN_RANGE).map(({ name }) => name)) })

export const createResultFilter = () => radio('检查项', 'is_exception', ['异常', '正常'])

export const createResponsibleFilter = () => input('执行人/执行团队', 'duty_name', '执行人名/执行团队/简拼')
