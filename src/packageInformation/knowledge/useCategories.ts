import { shallowRef } from 'vue'
import { getCategoryCascade } from '@/api/dropdown'
import { Enums } from '@/enums'
import type { CategoryNode } from '@/types/common'

/** The two levels under which articles stand. Whoever opens a choice of them asks again, in case they never came. */
export function useCategories() {
  const categories = shallowRef<CategoryNode[]>([])

  function loadCategories() {
    if (categories.value.length)
      return
    getCategoryCascade({ busi_type: Enums.CATEGORY_BUSI_TYPE.KNOWLEDGE.v })
      .then(({ data }) => { categories.value = data ?? [] }, reason => console.log('未能加载分类', reason))
  }

  return { categories, loadCategories }
}
