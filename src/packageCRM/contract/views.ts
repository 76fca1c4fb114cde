import type { Condition } from '@/components/filterPanel/types'
import type { QuickFilterOption } from '@/components/pages/quickFilter'
import { Enums } from '@/enums'
import { chinaToday } from '@/state/today'
import type { CardColumn } from '@/types/card'
import type { FieldDefinition } from '@/types/common'
import type { ContractCounts, FilterView } from '@/types/crm'
import { getCurrentPeriod } from '@/utils/periods'
import type { Period } from '@/utils/periods'

/** Filter that a saved view shows above the contract list. */
interface QuickFilter {
  name: string
  /** Key of the filter's counts in `ContractCounts`. The `countIndex` of an option is its key in these counts. */
  countLabel?: keyof ContractCounts
  options: (QuickFilterOption & { countIndex?: string, period?: Period })[]
}

/** Selected options by filter name. A filter without a selection shows its title, which is option -1. */
export type SelectedOptions = Record<string, number | undefined>

/**
 * Adds the title and "全部" to the options of a filter. `value` defaults to the position of the option, starting with 1.
 */
function createOptions(title: string, ...options: Partial<QuickFilter['options'][number]>[]): QuickFilter['options'] {
  return [
    { text: title, value: -1 },
    { text: '全部', titleText: title, value: 0 },
    ...options.map((option, index) => ({ value: index + 1, ...option })),
  ] as QuickFilter['options']
}

const builtInFilters: QuickFilter[] = [
  {
    name: 'status',
    countLabel: 'status_count',
    options: createOptions(
      '审核状态',
      ...Object.values(Enums.CONTRACT_STATUS).map(({ v, name, countIndex }) => ({ value: v, text: name, countIndex })),
    ),
  },
  {
    name: 'is_producing',
    countLabel: 'is_producing_count',
    options: createOptions('是否投产', { text: '已投产', countIndex: 'is_producing' }, { text: '未投产', countIndex: 'not_producing' }),
  },
  {
    name: 'created_at',
    options: createOptions(
      '创建时间',
      { text: '今日', period: 'day' },
      { text: '本周', period: 'week' },
      { text: '本月', period: 'month' },
    ),
  },
]

function createFieldFilter({ name, label, field_options = [] }: FieldDefinition): QuickFilter {
  return {
    name,
    options: [...createOptions(label), ...field_options.map(({ the_key, the_value }) => ({ value: the_key as number, text: the_value }))],
  }
}

/**
 * Returns the quick filters of a view, in the order of `quick_filter`. Ignores unknown names, and extension fields that
 * aren't of the type "selector".
 */
export function getQuickFilters({ quick_filter }: Pick<FilterView, 'quick_filter'>, fields: FieldDefinition[]): QuickFilter[] {
  const all = [...builtInFilters, ...fields.filter(({ type }) => type === 'selector').map(createFieldFilter)]
  return (quick_filter ?? []).flatMap(name => all.filter(filter => filter.name === name))
}

/** Adds `countText`, for example "待审(3)", to each option for which the backend has counted the contracts. */
export function addCounts(filters: QuickFilter[], counts: Partial<ContractCounts> = {}): QuickFilter[] {
  return filters.map((filter) => {
    const group: Record<string, number> = (filter.countLabel && counts[filter.countLabel]) ?? {}
    const options = filter.options.map(option =>
      option.countIndex! in group ? { ...option, countText: `${option.text}(${group[option.countIndex!]})` } : option)
    return { ...filter, options }
  })
}

/** Converts the selected options to request parameters. Periods such as "本周" become dates. */
export function getConditions(filters: QuickFilter[], selectedOptions: SelectedOptions): Condition {
  return Object.assign({}, ...filters.filter(({ name }) => selectedOptions[name]).map(({ name, options }) => {
    const period = options.find(({ value }) => value === selectedOptions[name])?.period
    if (!period)
      return { [name]: selectedOptions[name] }
    const [start, end] = getCurrentPeriod(period, chinaToday())
    return { [`${name}_start`]: start, [`${name}_end`]: end }
  }))
}

/**
 * Returns the card columns that a view hides. Views identify built-in columns by `filterViewIndex`, and extension
 * fields by their name, which can have a prefix such as "customer_contract.".
 */
export function getHiddenColumns({ display_fields }: Pick<FilterView, 'display_fields'>, columns: CardColumn[]) {
  return (display_fields ?? [])
    .filter(({ is_enable }) => is_enable === Enums.BOOL.NO.v)
    .flatMap(({ name, dataIndex, is_system_definition }) => {
      const cardIndex = is_system_definition === Enums.BOOL.NO.v
        ? name.split('.')[1] ?? name
        : columns.find(({ filterViewIndex }) => filterViewIndex === dataIndex)?.cardIndex
      return cardIndex ? [{ cardIndex }] : []
    })
}
