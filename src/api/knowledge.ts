import type { Knowledge } from '@/types/information'
import { post, postList } from './endpoint'

export const knowledgeFind = postList<Knowledge>('/knowledge/list')
export const knowledgeDetail = post<Knowledge>('/knowledge/detail')
export const knowledgeAdd = post('/knowledge/add')
export const knowledgeEdit = post('/knowledge/edit')
export const knowledgeDel = post('/knowledge/del')
export const knowledgeRead = post('/knowledge/read')
