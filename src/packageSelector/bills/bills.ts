import { childProduceBillSelector, parentProduceBillSelector } from '@/api/produce'
import type { Source, Start } from '@/components/selector/selectorTypes'
import type { RecordLines } from '@/components/selector/rows'
import { term } from '@/state/terms'
import { amount, sizeAndCode } from '../cardTexts'
import { useBillSelector } from './useBillSelector'

type Row = Record<string, any>
type Finds = Partial<Record<string, Source<Row>['find']>>

/**
 * Selector for production orders, see `useBillSelector`. `lookups` has the operation for each `pageType` whose opener
 * only needs the selected order.
 */
export function useBills(lookups: Finds) {
  const finds: Finds = { parent: parentProduceBillSelector, children: childProduceBillSelector, ...lookups }
  return useBillSelector({
    lookups: Object.keys(lookups),
    source({ pageType }) {
      const find = finds[pageType]
      return find && { find, kind: 'oneShot' }
    },
    params: ({ pageType, modelId }, { keyword }, page) => ({ keyword, name: pageType in lookups && keyword, ...page, exclude_id: modelId }),
  })
}

export function describeBill({ code = '', goods, num }: Row, { pageType }: Start): RecordLines {
  if (pageType === 'work_order' || pageType === 'produce_return_bill')
    return { title: `${code}(${goods?.name ?? ''})`, lines: [] }
  return {
    title: code,
    lines: [[`${term('goods.name')}:`, goods?.name], [`${term('goods.name')}规格/编号:`, sizeAndCode(goods)], ['计划数:', amount(num)]],
    picture: goods?.avatars?.[0],
  }
}
