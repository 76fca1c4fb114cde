import type { MessageCategory } from '@/types/message'
import { parseTwice } from '@/utils/json'

interface Place { big_type: number | '', order_number: number }

/**
 * Sorts the categories in the order that the user has saved in the web version. Categories without a position come
 * last.
 */
export function inSavedOrder(categories: MessageCategory[], saved?: { json_data?: string }[] | null) {
  const places = new Map((parseTwice<Place[]>(saved?.[0]?.json_data) ?? []).map(({ big_type, order_number }) => [big_type, order_number]))
  const placeOf = ({ big_type }: MessageCategory) => places.get(big_type) || Infinity
  return [...categories].sort((a, b) => placeOf(a) === placeOf(b) ? 0 : placeOf(a) - placeOf(b))
}
