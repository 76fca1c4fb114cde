import { ref, shallowRef } from 'vue'
import { categoryGoodsList, goodsFirstList } from '@/api/selector'
import type { NamedOption } from '@/types/common'
import type { Goods, GoodsGroup } from '@/types/goods'

/** A goods item with the heading that it stands under and the place of that group. */
export type CatalogueRow = Goods & { group: string, at: number }

export function toRows(groups?: GoodsGroup[]): CatalogueRow[] {
  return (groups ?? []).flatMap(({ label, children }, at) => (children ?? []).map(row => ({ ...row, group: label, at })))
}

/** The catalogue by category, one at a time; the first one opens it. */
export function useCatalogue() {
  const categories = shallowRef<NamedOption[]>([])
  const current = ref<number | ''>('')

  async function find() {
    if (!categories.value.length) {
      categories.value = (await goodsFirstList()).data
      current.value = categories.value[0]?.id ?? ''
    }
    return categoryGoodsList({ category_id: current.value })
  }

  return { categories, current, find }
}
