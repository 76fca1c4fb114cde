import { postPublic } from './endpoint'

export const getByModule = postPublic('/enterprise_config/get_by_module')
export const getByCustomPortal = postPublic('/portal/detail')
export const getFeedbackTypeConfig = postPublic('/dropdown/new_feedback_type')
