import type { Bool, FileRecord, StoredRecord } from './common'
import type { PersonName } from './user'

/** A message to one user. */
export interface UserMessage {
  msg_id: number
  has_read: Bool
  /** The route that the message opens; may be empty. */
  miniapp_url: string
  /** Undefined if the message was deleted. */
  msg?: { title?: string, content?: string, created_at?: string }
}

export interface MessageDay {
  format_date: string
  msg_list: UserMessage[]
}

/** An area of business with its unread messages and the latest one. */
export interface MessageCategory {
  icons: string
  big_type: number
  big_type_name: string
  count: number
  last_msg?: { msg: { created_at: string, content: string } }
}

/** A kind of notice across all areas, shown as a tile. */
export interface NoticeType {
  icons: string
  notice_type: number
  notice_type_name: string
  count: number
}

export interface Notice extends StoredRecord {
  title: string
  /** The beginning of the text, for lists. */
  profile?: string
  content: string
  attachments: FileRecord[]
  create_user_id?: number
  create_user?: PersonName | null
  user_ids: number[]
  read_user_ids: number[]
  has_read?: Bool
  has_read_count?: number
  not_read_count?: number
  has_read_user_list?: PersonName[]
  not_read_user_list?: PersonName[]
  notice_user?: { in_range: Bool, has_read: Bool, user?: PersonName }[]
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
  create_user?: PersonName | null
}
