import type { Condition } from '@/components/filterPanel/types'
import type { QuickFilterOption } from '@/components/pages/quickFilter'
import { Enums } from '@/enums'
import { chinaToday } from '@/state/today'
import type { CardColumn } from '@/types/card'
import type { FieldDefinition } from '@/types/common'
import type { ContractCounts, FilterView } from '@/types/crm'
import { currentPeriod } from '@/utils/periods'
import type { Period } from '@/utils/periods'

/** A condition that a saved view puts under the search. */
interface QuickFilter {
  name: string
  /** Where its counts stand in the answer of all counts. */
  countLabel?: keyof ContractCounts
  options: (QuickFilterOption & { countIndex?: string, period?: Period })[]
}

/** What is chosen, by the names of the filters. Before anything is, a filter shows its title: option -1. */
export type Choices = Record<string, number | undefined>

/** Options without a `value` count from 1 on. */
function named(title: string, ...options: Partial<QuickFilter['options'][number]>[]): QuickFilter['options'] {
  return [{ text: title, value: -1 }, { text: '全部', titleText: title, value: 0 }, ...options.map((option, at) => ({ value: at + 1, ...option }))] as QuickFilter['options']
}

const builtIn: QuickFilter[] = [
  {
    name: 'status',
    countLabel: 'status_count',
    options: named('审核状态', ...Object.values(Enums.CONTRACT_STATUS).map(({ v, name, countIndex }) => ({ value: v, text: name, countIndex }))),
  },
  {
    name: 'is_producing',
    countLabel: 'is_producing_count',
    options: named('是否投产', { text: '已投产', countIndex: 'is_producing' }, { text: '未投产', countIndex: 'not_producing' }),
  },
  { name: 'created_at', options: named('创建时间', { text: '今日', period: 'day' }, { text: '本周', period: 'week' }, { text: '本月', period: 'month' }) },
]

function ofField({ name, label, field_options = [] }: FieldDefinition): QuickFilter {
  return { name, options: [...named(label), ...field_options.map(({ the_key, the_value }) => ({ value: the_key as number, text: the_value }))] }
}

/** The filters of a view in its order; what it names besides is none. */
export function quickFiltersOf({ quick_filter }: Pick<FilterView, 'quick_filter'>, fields: FieldDefinition[]): QuickFilter[] {
  const all = [...builtIn, ...fields.filter(({ type }) => type === 'selector').map(ofField)]
  return (quick_filter ?? []).flatMap(name => all.filter(filter => filter.name === name))
}

/** Writes behind each option how many contracts it would show. */
export function withCounts(filters: QuickFilter[], counts: Partial<ContractCounts> = {}): QuickFilter[] {
  return filters.map((filter) => {
    const group: Record<string, number> = (filter.countLabel && counts[filter.countLabel]) ?? {}
    const options = filter.options.map(option => option.countIndex! in group ? { ...option, countText: `${option.text}(${group[option.countIndex!]})` } : option)
    return { ...filter, options }
  })
}

/** What the chosen options ask for. Periods are those of today. */
export function conditionsOf(filters: QuickFilter[], choices: Choices): Condition {
  return Object.assign({}, ...filters.filter(({ name }) => choices[name]).map(({ name, options }) => {
    const period = options.find(({ value }) => value === choices[name])?.period
    if (!period)
      return { [name]: choices[name] }
    const [start, end] = currentPeriod(period, chinaToday())
    return { [`${name}_start`]: start, [`${name}_end`]: end }
  }))
}

/** The columns that a view takes off the cards. It knows built-in ones by a name of their own. */
export function hiddenColumns({ display_fields }: Pick<FilterView, 'display_fields'>, columns: CardColumn[]) {
  return (display_fields ?? []).filter(({ is_enable }) => is_enable === 2).flatMap(({ name, dataIndex, is_system_definition }) => {
    const cardIndex = is_system_definition === 2 ? name.split('.')[1] ?? name : columns.find(({ filterViewIndex }) => filterViewIndex === dataIndex)?.cardIndex
    return cardIndex ? [{ cardIndex }] : []
  })
}
