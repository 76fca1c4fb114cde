import type { CategoryNode, Region } from '@/types/common'
import { postPublicList } from './endpoint'

export const getCategoryCascade = postPublicList<CategoryNode>('/dropdown/category_cascade')
export const getRegion = postPublicList<Region, { parent_code: number }>('/dropdown/region')
