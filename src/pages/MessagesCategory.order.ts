import type { MessageCategory } from '@/types/message'
import { parseNestedJson } from '@/utils/json'

/** `big_type` is "" if the position belongs to no category. */
interface SavedPosition { big_type: number | '', order_number: number }

/**
 * Sorts the categories in the order that the user has saved in the web version. Categories without a position come
 * last.
 */
export function sortBySavedOrder(categories: MessageCategory[], saved?: { json_data?: string }[] | null) {
  const positions = new Map((parseNestedJson<SavedPosition[]>(saved?.[0]?.json_data) ?? [])
    .map(({ big_type, order_number }) => [big_type, order_number]))
  const getPosition = ({ big_type }: MessageCategory) => positions.get(big_type) || Infinity
  return [...categories].sort((a, b) => getPosition(a) === getPosition(b) ? 0 : getPosition(a) - getPosition(b))
}
