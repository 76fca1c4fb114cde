import type { MessageCategory, MessageDay, MessageKind } from '@/types/message'
import { post, postList } from './endpoint'

export const messageFind = postList<MessageDay>('/msg/msg_user_list')
export const messageBigTypeNotReadCount = postList<MessageCategory>('/msg/big_type_not_read_count')
export const messageLastMsgList = post('/msg/last_msg_list')
export const messageNotReadMsgCount = post('/msg/not_read_msg_count')
export const messageReadAll = post('/msg/read_all')
export const messageRead = post('/msg/read')
export const messageClear = post('/msg/del_msg')
export const columnsFilterDetail = postList<{ json_data?: string }>('/columnsFilter/detail')
export const messageCountStatistics = postList<MessageKind>('/msg/count_statistics')
