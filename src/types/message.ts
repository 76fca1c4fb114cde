import type { Bool, FileRecord, StoredRecord } from './common'
import type { UserReference } from './user'

export interface UserMessage {
  msg_id: number
  has_read: Bool
  /** URL of the page that the message opens. May be empty. */
  miniapp_url: string
  /** `undefined` if the message was deleted. */
  msg?: { title?: string, content?: string, created_at?: string }
}

export interface MessageDay {
  format_date: string
  msg_list: UserMessage[]
}

/** A category of messages, with the number of unread messages and the latest one. */
export interface MessageCategory {
  icons: string
  big_type: number
  big_type_name: string
  count: number
  last_msg?: { msg: { created_at: string, content: string } }
}

/** A type of message, such as reminders, with the number of unread ones. Every category can contain every type. */
export interface NoticeType {
  icons: string
  notice_type: number
  notice_type_name: string
  count: number
}

export interface Notice extends StoredRecord {
  title: string
  /** Beginning of the text, for lists. */
  profile?: string
  content: string
  attachments: FileRecord[]
  create_user_id?: number
  create_user?: UserReference | null
  user_ids: number[]
  read_user_ids: number[]
  has_read?: Bool
  has_read_count?: number
  not_read_count?: number
  has_read_user_list?: UserReference[]
  not_read_user_list?: UserReference[]
  notice_user?: { in_range: Bool, has_read: Bool, user?: UserReference }[]
}

export interface Knowledge extends StoredRecord {
  title: string
  profile?: string
  content: string
  attachments: FileRecord[]
  big_category_id: number | null
  small_category_id: number | null
  big_category?: { id: number, name: string } | null
  small_category?: { id: number, name: string } | null
  tag_list: { name: string }[]
  view_count: number
  is_publish: Bool
  create_user_id?: number
  create_user?: UserReference | null
}
