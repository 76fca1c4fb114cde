import type { SignInResponse } from '@/types/user'
import { post } from './endpoint'

export const workChatLoginByWechatCode = post<SignInResponse>('/work_chat/login_by_wechat_code')
export const workChatSendAgentSms = post('/enterprise/send_get_agent_customer_contact_info_validate_sms')
export const workChatEditAgentInfo = post('/enterprise/edit_agent_customer_contact_info')
