import { getGuaranteeTags, textOrNone } from '@/components/selector/recordLines'
import type { RecordLines } from '@/components/selector/recordLines'
import type { RequestedProduct } from '@/types/progress'

/** Returns the text and image of a product, or of the goods if the request contains no product. */
export function toItemRow({ goods, single }: RequestedProduct): RecordLines {
  return {
    title: textOrNone(goods?.name),
    tags: single ? getGuaranteeTags(single) : undefined,
    lines: [['规格 ', goods?.standard], ['编号 ', single ? single.code : goods?.code]],
    image: (single ?? goods)?.avatars?.[0],
  }
}
