import type { ModuleSettings, NamedOption } from '@/types/common'
import { postPublic, postPublicList } from './endpoint'

export const getByModule = postPublic<ModuleSettings, { module: string, enterprise_id?: number | string }>(
  '/enterprise_config/get_by_module',
)
export const getByCustomPortal = postPublic('/portal/detail')
export const getFeedbackTypeConfig = postPublicList<NamedOption>('/dropdown/new_feedback_type')
