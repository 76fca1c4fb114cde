import { childProduceBillSelector, parentProduceBillSelector } from '@/api/produce'
import type { InitialState, Row, RowSource } from '@/components/selector/selectorTypes'
import { formatAmount } from '@/components/record/pricedLine'
import type { RecordLines } from '@/components/selector/recordLines'
import { term } from '@/state/terms'
import { formatStandardAndCode } from '../cardTexts'
import { useBillSelector } from './useBillSelector'

type Operations = Partial<Record<string, RowSource<Row>['find']>>

/**
 * Selector for production orders. `operationsWithoutLink` contains the operations for openers that only need the
 * selected order, by `pageType`. For other openers, the selected orders are linked to the opener's order.
 */
export function useProductionOrders(operationsWithoutLink: Operations) {
  const operations: Operations = { parent: parentProduceBillSelector, children: childProduceBillSelector, ...operationsWithoutLink }
  return useBillSelector({
    pageTypesWithoutLink: Object.keys(operationsWithoutLink),
    source({ pageType }) {
      const find = operations[pageType]
      return find && { find, kind: 'singlePage' }
    },
    params: ({ pageType, modelId }, { keyword }, page) => ({
      keyword,
      name: pageType in operationsWithoutLink && keyword,
      ...page,
      exclude_id: modelId,
    }),
  })
}

export function describeOrder({ code = '', goods, num }: Row, { pageType }: InitialState): RecordLines {
  if (pageType === 'work_order' || pageType === 'produce_return_bill')
    return { title: `${code}(${goods?.name ?? ''})`, lines: [] }
  return {
    title: code,
    lines: [
      [`${term('goods.name')}:`, goods?.name],
      [`${term('goods.name')}规格/编号:`, formatStandardAndCode(goods)],
      ['计划数:', formatAmount(num)],
    ],
    image: goods?.avatars?.[0],
  }
}
