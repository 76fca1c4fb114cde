import type { Bool } from './common'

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

/** A kind of message, such as reminders, with the number of unread ones. Every category can contain every kind. */
export interface MessageKind {
  icons: string
  notice_type: number
  notice_type_name: string
  count: number
}
