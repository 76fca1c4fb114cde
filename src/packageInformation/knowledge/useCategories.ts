import { getCategoryCascade } from '@/api/dropdown'
import { useOptions } from '@/behaviors/useOptions'
import { Enums } from '@/enums'

/** Loads the categories and subcategories of articles. */
export const useCategories = () => useOptions(() => getCategoryCascade({ busi_type: Enums.CATEGORY_BUSI_TYPE.KNOWLEDGE.v }))
