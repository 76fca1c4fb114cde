import { guaranteeTags, orNone } from '@/components/selector/rows'
import type { RecordLines } from '@/components/selector/rows'
import type { RelatedItem } from '@/types/progress'

/** A product of a request; goods without a number of their own show that of their kind. */
export function itemRow({ goods, single }: RelatedItem): RecordLines {
  return {
    title: orNone(goods?.name),
    tags: single ? guaranteeTags(single) : undefined,
    lines: [['规格 ', goods?.standard], ['编号 ', single ? single.code : goods?.code]],
    picture: (single ?? goods)?.avatars?.[0],
  }
}
