import { getGuaranteeTags, textOrNone } from '@/components/selector/recordLines'
import type { RecordLines } from '@/components/selector/recordLines'
import type { ProgressRecord, RequestedProduct } from '@/types/progress'

/** Returns the text and image of a product, or of the goods if the request contains no product. */
export function toItemRow({ goods, single }: RequestedProduct): RecordLines {
  return {
    title: textOrNone(goods?.name),
    tags: single ? getGuaranteeTags(single) : undefined,
    lines: [['规格 ', goods?.standard], ['编号 ', single ? single.code : goods?.code]],
    image: (single ?? goods)?.avatars?.[0],
  }
}

/**
 * Returns the product of a repair by mail. If there is no order yet, returns the first item of the request, with the
 * image of its goods.
 */
export function getRepairItems({ send_repair, feedback }: ProgressRecord): RequestedProduct[] {
  if (send_repair)
    return [{ single: send_repair.single, goods: send_repair.single?.goods }]
  return (feedback?.feedback_relation_list ?? [])
    .slice(0, 1)
    .map(({ single, goods }) => ({ single: single && { ...single, avatars: goods?.avatars }, goods }))
}
