import { postPublic } from './endpoint'

export const getCategoryCascade = postPublic('/dropdown/category_cascade')
export const getRegion = postPublic('/dropdown/region')
