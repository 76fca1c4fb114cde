import type { CategoryNode, Region } from '@/types/common'
import { postPublic } from './endpoint'

export const getCategoryCascade = postPublic<CategoryNode[] | null>('/dropdown/category_cascade')
export const getRegion = postPublic<Region[], { parent_code: number }>('/dropdown/region')
