import { ref, shallowRef } from 'vue'
import { categoryGoodsList, goodsFirstList } from '@/api/selector'
import type { NamedOption } from '@/types/common'
import type { Goods, GoodsSubcategory } from '@/types/goods'

/** Goods item with the title and the index of its group. */
export type CatalogRow = Goods & { group: string, groupIndex: number }

export function toRows(groups?: GoodsSubcategory[]): CatalogRow[] {
  return (groups ?? []).flatMap(({ label, children }, groupIndex) => (children ?? []).map(row => ({ ...row, group: label, groupIndex })))
}

/** Provides the goods catalog. `find` loads the goods of the selected category, initially the first one. */
export function useCatalog() {
  const categories = shallowRef<NamedOption[]>([])
  const categoryId = ref<number | ''>('')

  async function find() {
    if (!categories.value.length) {
      categories.value = (await goodsFirstList()).data
      categoryId.value = categories.value[0]?.id ?? ''
    }
    return categoryGoodsList({ category_id: categoryId.value })
  }

  return { categories, categoryId, find }
}
