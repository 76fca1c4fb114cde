/*
 * Manages notices, which are addressed to chosen users, and knowledge articles, which count their
 * views. A notice stores its recipients and its readers as two lists of IDs, and all read and
 * unread figures are derived from these. Adding a notice also notifies its recipients. The guarded
 * operations for adding, editing and deleting are spread after `crud`, so they take precedence for
 * the same path.
 */
import { guardAll } from '../core/operation'
import type { Operation, Operations } from '../core/operation'
import type { Params } from '../core/params'
import { crud, entity } from '../core/entity'
import { notify } from '../core/notify'
import { categoryPath } from '../records/categories'
import type { Store } from '../records'
import { getUserSummary } from './people'

/** Returns the start of a text without its HTML tags. Keeps any "<" that isn't part of a tag. */
const getSummary = (html: string) => html.replace(/<\/?[a-z]\w*(?:\s+[\w-]+=[^>]*|\s*\/)?>/gi, '').slice(0, 60)

/**
 * Accepts a JSON text as well as a ready list. An empty text or a missing value gives an empty
 * list, but malformed JSON throws an error.
 */
function parseAttachments({ attachment_list }: Params) {
  return typeof attachment_list === 'string' ? JSON.parse(attachment_list || '[]') : attachment_list ?? []
}

const notice = entity('notice', {
  search: ['title'],
  describe: (row, { store, user }) => {
    // Drops users without a summary, so these lists can be shorter than the counts, which are
    // based on the IDs.
    const getUsers = (ids: number[]) => ids.map(id => getUserSummary(store, id)).filter(summary => summary !== null)
    // With the recipients [1, 2, 3] and the readers [2, 9], the unread IDs are [1, 3] and
    // `has_read_count` is 3 - 2 = 1, because reader 9 isn't a recipient. For the same reason,
    // `has_read` is 1 for a user to whom the notice isn't addressed.
    const unread = row.user_ids.filter(id => !row.read_user_ids.includes(id))
    return {
      profile: getSummary(row.content),
      create_user: getUserSummary(store, row.create_user_id),
      has_read: unread.includes(user.id) ? 2 : 1,
      has_read_count: row.user_ids.length - unread.length,
      has_read_user_list: getUsers(row.user_ids.filter(id => row.read_user_ids.includes(id))),
      not_read_count: unread.length,
      not_read_user_list: getUsers(unread),
    }
  },
  detail: (row, { store }) => ({
    notice_user: row.user_ids.map(id => ({
      in_range: 1,
      has_read: row.read_user_ids.includes(id) ? 1 : 2,
      user: getUserSummary(store, id),
    })),
  }),
  // `user_ids` arrives as text: "3,,7" becomes [3, 7], and an empty text becomes an empty list. An
  // edit keeps the stored readers, so nobody has to read the notice again.
  toStored: (values, _, stored) => ({
    title: values.title,
    content: values.content,
    attachments: parseAttachments(values),
    user_ids: String(values.user_ids ?? '').split(',').filter(Boolean).map(Number),
    read_user_ids: stored?.read_user_ids ?? [],
  }),
})

const publish: Operation = async (context) => {
  const response = await notice.add(context)
  // Takes the new notice from the end of the store to get its ID for the link. This relies on
  // `add` having finished and on no other notice being added in between.
  const { id, title, user_ids } = context.store.notice.at(-1)!
  notify(context, user_ids, {
    category: 'notices',
    kind: 'reminder',
    title: '新公告',
    content: title,
    page: `/packageInformation/notice/Detail?id=${id}`,
  })
  return response
}

/**
 * The last node of the path is the category itself. Returns null if the path is empty.
 */
function findCategory(store: Store, id: number | null) {
  const node = categoryPath(store.knowledge_category, id).at(-1)
  return node ? { id: node.id, name: node.name } : null
}

export const knowledge = entity('knowledge', {
  search: ['title'],
  describe: (row, { store }) => ({
    profile: getSummary(row.content),
    create_user: getUserSummary(store, row.create_user_id),
    big_category: findCategory(store, row.big_category_id),
    small_category: findCategory(store, row.small_category_id),
  }),
  // `is_me` is 1 for the user's own articles, 2 for all.
  filter: (row, { is_me }, context) => Number(is_me) !== 1 || row.create_user_id === context.user.id,
  // `tag_list` is JSON text: '["a","b"]' becomes [{ name: 'a' }, { name: 'b' }].
  // `small_category_id` is null unless `values` has one, and an edit carries the view count over.
  toStored: ({ attachment_list, tag_list, ...values }, _, stored) => ({
    view_count: stored?.view_count ?? 0,
    small_category_id: null,
    ...values,
    attachments: parseAttachments({ attachment_list }),
    tag_list: JSON.parse(tag_list || '[]').map((name: string) => ({ name })),
  }),
})

export const operations: Operations = {
  ...crud('/notice', notice),
  ...guardAll('info.manageNotice', { '/notice/add': publish, '/notice/edit': notice.edit, '/notice/del': notice.del }),
  '/notice/read': (context) => {
    const row = notice.find(context)
    // The set keeps a user from being listed twice when they open the notice again.
    row.read_user_ids = [...new Set([...row.read_user_ids, context.user.id])]
    return {}
  },
  '/notice/not_read_count': context => ({
    data: { not_read_count: notice.getAll(context).filter(({ has_read }) => has_read === 2).length },
  }),

  ...crud('/knowledge', knowledge),
  ...guardAll('info.manageKnowledge', {
    '/knowledge/add': knowledge.add,
    '/knowledge/edit': knowledge.edit,
    '/knowledge/del': knowledge.del,
  }),
  '/knowledge/read': (context) => {
    // Counts each call, so repeated views by the same user add up.
    knowledge.find(context).view_count += 1
    return {}
  },
}
