import type { FilterItem } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { MaintenanceType } from '@/types/inspection'

/** A condition, most often a text; `of` shows it for one kind of work only. */
type Condition = Partial<FilterItem> & Pick<FilterItem, 'title' | 'dataIndex'> & { of?: MaintenanceType }

/** The filter writes what is chosen into its items, so every visit and every kind of work gets its own. */
export function filterOf(kind: MaintenanceType, conditions: Condition[]): FilterItem[] {
  return conditions.map(({ of = kind, ...item }) => ({ type: 'input', inputType: 'text', searchKey: item.dataIndex, default: of === kind, ...item }))
}

/** One of a few words, the first of which stands for all. */
export function oneOf(...texts: string[]): Pick<FilterItem, 'type' | 'value' | 'options'> {
  return { type: 'radio-button', value: 0, options: texts.map((text, value) => ({ value, text })) }
}

export function team(find: () => Promise<{ data: unknown[] }>): Condition {
  return {
    title: '团队',
    dataIndex: 'belong_team_id',
    type: 'my-picker',
    load: async () => ({ options: (await find()).data }),
  }
}

export const range = (title: string, dataIndex: string): Condition => ({ title, dataIndex, type: 'data', startK: `${dataIndex}_start`, endK: `${dataIndex}_end` })

export const hours: Condition = { ...range('执行时间', 'exec_time'), type: 'time_picker' }

export const belonging: Condition = { title: '显示范围', dataIndex: 'belonging', ...oneOf(...Object.values(Enums.INSPECTION_PLAN_RANGE).map(({ name }) => name)) }

export const result: Condition = { title: '检查项', dataIndex: 'is_exception', ...oneOf('全部', '异常', '正常') }

/** The trees of categories name their nodes in two ways. */
export const labelled = { label: 'label', value: 'value', children: 'children' }
