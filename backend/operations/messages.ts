import type { MessageCategory, MessageDay, MessageKind } from '../../src/types/message'
import type { Operations } from '../core/operation'
import type { Context } from '../core/context'
import { paginate } from '../core/query'
import { getImageUrl } from '../images/index'
import { categoryDetails, kindDetails } from '../records/messages'

/** Returns the user's messages, newest first. The app sends "" or 0 for all types. */
function getMessages({ store, user }: Context, { big_type, notice_type }: { big_type?: unknown, notice_type?: unknown } = {}) {
  return store.message
    .filter(message => message.user_id === user.id
      && (!Number(big_type) || message.big_type === Number(big_type))
      && (!Number(notice_type) || message.notice_type === Number(notice_type)))
    .reverse()
    .toSorted((a, b) => b.created_at.localeCompare(a.created_at))
}

const countUnread = (rows: ReturnType<typeof getMessages>) => rows.filter(({ has_read }) => has_read === 2).length

export const operations: Operations = {
  '/msg/not_read_msg_count': context => ({ data: { not_read_msg_count: countUnread(getMessages(context)) } }),
  '/msg/big_type_not_read_count': context => ({
    data: categoryDetails.map(({ icon, ...type }): MessageCategory => {
      const rows = getMessages(context, type)
      const [last] = rows
      return {
        ...type,
        icons: getImageUrl(`index/${icon}`),
        count: countUnread(rows),
        ...(last && { last_msg: { msg: { created_at: last.created_at, content: last.content } } }),
      }
    }),
  }),
  '/msg/count_statistics': context => ({
    data: kindDetails.map(({ icon, ...type }): MessageKind => ({
      ...type,
      icons: getImageUrl(`index/${icon}`),
      count: countUnread(getMessages(context, type)),
    })),
  }),
  '/msg/msg_user_list': (context) => {
    const { data, count } = paginate(getMessages(context, context.params), context.params)
    const days = new Map<string, MessageDay>()
    for (const { id, has_read, miniapp_url, title, content, created_at } of data) {
      const format_date = created_at.slice(0, 10)
      const day = days.get(format_date) ?? { format_date, msg_list: [] }
      day.msg_list.push({ msg_id: id, has_read, miniapp_url, msg: { title, content, created_at } })
      days.set(format_date, day)
    }
    return { data: [...days.values()], count }
  },
  '/msg/read': (context) => {
    getMessages(context).filter(({ id }) => id === Number(context.params.msg_id)).forEach((message) => { message.has_read = 1 })
    return {}
  },
  '/msg/read_all': (context) => {
    getMessages(context, context.params).forEach((message) => { message.has_read = 1 })
    return {}
  },
}
