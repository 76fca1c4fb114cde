import type { Bool, FileRecord, StoredRecord } from './common'
import type { UserReference } from './user'

/** An announcement of the enterprise to its staff. */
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
  /** `in_range`: whether the user is a recipient of the notice. */
  notice_user?: { in_range: Bool, has_read: Bool, user?: UserReference }[]
}

/** An article of the knowledge base. */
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
