import { ref } from 'vue'
import { completionStatus, input } from '@/components/filterPanel/items'
import type { Row, RowSource } from '@/components/selector/selectorTypes'
import { toCondition } from '@/components/filterPanel/filterModel'
import type { FilterItem } from '@/components/filterPanel/types'
import { addFields } from '@/components/selector/recordLines'
import type { Line } from '@/components/selector/recordLines'
import { Enums } from '@/enums'
import { term } from '@/state/terms'
import { divide, multiply } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'
import { createProgressLine } from '../cardTexts'
import { useBillSelector } from './useBillSelector'

interface Options {
  find: RowSource<Row>['find']
  finishedQuantityKey: 'valid_num' | 'qualified_num'
  /** Filter items that only one of the selectors has. */
  extraFilters: FilterItem[]
  params?: Row
  /** Returns the code of the order that a row belongs to. Default: the `code` of the row. */
  codeOf?: (row: Row) => string | undefined
}

/** Returns the progress in percent, with up to two decimals. */
const getProgress = (finished: number | string, num: number | string) => parseFloatBySystem(multiply(divide(finished, num), 100), 2)

/** Selector for outsourced work, to accept it from the supplier. */
export function useOutsourcedWork({ find, finishedQuantityKey, extraFilters, params, codeOf }: Options) {
  const filters = ref<FilterItem[]>([
    completionStatus('生产进度', 'is_finish'),
    ...extraFilters,
    input('goods.name&&名/简拼/编号', 'goods_keyword'),
    input('供应商', 'supplier_name', '供应商名/简拼'),
    input('联系人', 'supplier_linkman'),
  ])

  function getQuantities(row: Row) {
    const [finished, num] = [row[finishedQuantityKey], row.num].map(value => parseFloatBySystem(value, 8))
    return { [finishedQuantityKey]: finished, num, progress: getProgress(finished, num) }
  }

  const selector = useBillSelector({
    pageTypesWithoutLink: ['work_order'],
    source: () => ({ find, kind: 'paged', rowsOf: addFields(getQuantities), extra: (_, { filter }) => filter }),
    params: ({ modelId }, { keyword }, page) => ({
      keyword,
      ...page,
      exclude_id: modelId,
      can_outsource_acceptance: Enums.BOOL.YES.v,
      ...params,
    }),
    filter: toCondition(filters.value),
    codeOf,
  })

  return { selector, filters }
}

/** Returns the card lines that all outsourced work has. */
export function getWorkLines(row: Row, goods: Row | undefined, finished: number): Line[] {
  return [
    [`${term('goods.name')}:`, goods?.name],
    ['编号:', goods?.code],
    ['规格:', goods?.standard],
    ['供应商:', row.supplier?.name],
    ['联系人:', row.supplier_linkman],
    ['地址:', row.supplier_address],
    createProgressLine('生产进度：', row.progress, finished, row.num),
  ]
}
