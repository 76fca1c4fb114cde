import { guaranteeTags, orNone } from '@/components/selector/rows'
import type { RecordLines } from '@/components/selector/rows'
import type { RelatedItem } from '@/types/progress'

/** Returns the text and image of a product. Goods without a product number show their goods number. */
export function itemRow({ goods, single }: RelatedItem): RecordLines {
  return {
    title: orNone(goods?.name),
    tags: single ? guaranteeTags(single) : undefined,
    lines: [['规格 ', goods?.standard], ['编号 ', single ? single.code : goods?.code]],
    picture: (single ?? goods)?.avatars?.[0],
  }
}
