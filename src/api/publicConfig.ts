import type { ModuleSettings, NamedOption } from '@/types/common'
import { postPublic } from './endpoint'

export const getByModule = postPublic<ModuleSettings, { module: string, enterprise_id?: number | string }>('/enterprise_config/get_by_module')
export const getByCustomPortal = postPublic('/portal/detail')
export const getFeedbackTypeConfig = postPublic<NamedOption[]>('/dropdown/new_feedback_type')
