import { getCategoryCascade } from '@/api/dropdown'
import { useOptions } from '@/behaviors/useOptions'
import { Enums } from '@/enums'

/** The two levels under which articles stand. */
export const useCategories = () => useOptions(() => getCategoryCascade({ busi_type: Enums.CATEGORY_BUSI_TYPE.KNOWLEDGE.v }))
