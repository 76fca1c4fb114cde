import type { ModuleSettings } from '@/types/common'
import { post, postList } from './endpoint'

export const getByModule = post<ModuleSettings, { module: string }>('/enterprise_config/get_by_module')
export const getByNodeModule = post('/new_work_order_node/get_node_config')
export const cardConfig = postList<{ json_data: string }, { module_name: string }>('/mobile_card_config/detail')
export const mobileCardConfig = postList<{ json_data: string }>('/mobile_card_config/detail_by_share')
export const filterConditionConfig = post('/filter_condition_config/save')
export const filterConditionConfigDetail = postList<{ json_data: string }, { module_name: string, user_id?: number }>(
  '/filter_condition_config/detail',
)
export const getExpressTrace = post<{ com?: string, traces?: { time: string, desc: string }[] }, { express_number: string }>(
  '/field/get_express_trace',
)
