import { messageCategories, messageKinds } from '../records/messages'
import { rightIn } from '../records/rights'
import type { Context } from './context'

interface Message {
  category: keyof typeof messageCategories
  kind: keyof typeof messageKinds
  title: string
  content: string
  /** Page that opens when the user taps the message. */
  page: string
}

/** Adds a message to the message list ("消息") of each user. */
export function notify({ store, now }: Context, userIds: (number | null | undefined)[], { category, kind, title, content, page }: Message) {
  for (const user_id of new Set(userIds)) {
    if (user_id) {
      store.message.push({
        id: store.message.length + 1,
        user_id,
        big_type: messageCategories[category],
        notice_type: messageKinds[kind],
        has_read: 2,
        title,
        content,
        miniapp_url: page,
        created_at: now(),
      })
    }
  }
}

/** Returns the IDs of all users who have a permission. */
export function getUsersWithPermission({ store, enterpriseId }: Context, permission: string) {
  return store.user
    .filter(({ enterprise_id, del, data_fun }) => enterprise_id === enterpriseId && del !== 1 && rightIn(data_fun, permission))
    .map(({ id }) => id)
}

/** How records of a kind are approved, and how messages about them are worded. */
export interface ApprovalSettings {
  /** Permission to approve the records. */
  permission: string
  /** Key of the approval status. */
  key: 'status' | 'audit_status'
  /** Value of the approval status while the record waits for approval. */
  pendingStatus: number
  /** What the messages call the record, such as "合同". */
  name: string
  /** Page that opens when the user taps a message. */
  page: string
}

type Row = Record<string, any>

/** If the record waits for approval, sends a message to all users who can approve it. */
export function notifyApprovers(context: Context, { permission, key, pendingStatus, name, page }: ApprovalSettings, row: Row) {
  const customer = context.store.customer.find(({ id }) => id === row.customer_id)?.name ?? ''
  if (row[key] === pendingStatus) {
    notify(context, getUsersWithPermission(context, permission), {
      category: 'customers',
      kind: 'toAudit',
      title: `${name}待审核`,
      content: `${customer}的${name}等待您的审核`,
      page: `${page}?id=${row.id}`,
    })
  }
}

/** Sends the decision to the user who created the record. */
export function notifyCreator(context: Context, { name, page }: ApprovalSettings, row: Row, decision: string, remark?: string) {
  const content = [decision, remark].filter(Boolean).join('：')
  notify(context, [row.create_user_id], {
    category: 'customers',
    kind: 'reminder',
    title: `${name}已审核`,
    content,
    page: `${page}?id=${row.id}`,
  })
}
