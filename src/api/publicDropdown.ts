import type { CategoryOption, Region } from '@/types/common'
import { postPublicList } from './endpoint'

export const getCategoryCascade = postPublicList<CategoryOption>('/dropdown/category_cascade')
export const getRegion = postPublicList<Region, { parent_code: number }>('/dropdown/region')
