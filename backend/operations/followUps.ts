/*
 * Handles follow-ups on customers: one `entity` definition says who owns a row, what a response
 * adds to it and how input turns into a stored row. The operations spread the `crud` set first and
 * the guarded ones after it, so that a guarded entry wins where both have the same path.
 */
import dayjs from 'dayjs'
import { guarded } from '../core/operation'
import type { Operations } from '../core/operation'
import { crud, entity } from '../core/entity'
import { findNearestPlace } from '../records/regions'
import { getUserSummary } from './people'

const followTypes = { 1: '上门跟单', 2: '电话跟单', 3: '网络跟单' }

const followUp = entity('customer_remind', {
  search: ['customer.name', 'content'],
  permission: 'customer.remind',
  owners: ({ user_id, customer_id }, { store }) => [user_id, store.customer.find(({ id }) => id === customer_id)?.resp_user_id],
  // `has_remind` turns to 1 one hour before `next_time`: for 10:00, it is 2 at 08:59 and 1 at
  // 09:01. Without a `next_time` it stays 2.
  describe: (row, { store }) => ({
    customer: store.customer.find(({ id }) => id === row.customer_id),
    linkman: store.linkman.find(({ id }) => id === row.linkman_id),
    follow_type_name: followTypes[row.follow_type],
    next_time_formatter: row.next_time ?? '',
    has_remind: row.next_time && dayjs().isAfter(dayjs(row.next_time).subtract(1, 'hour')) ? 1 : 2,
    user: getUserSummary(store, row.user_id),
    follow_user: getUserSummary(store, row.user_id),
  }),
  // The defaults stand before `values`, so a sent `location` or `user_id` replaces them. An edit
  // otherwise keeps the stored user.
  toStored: (values, { user }, stored) => ({
    location: '',
    user_id: stored?.user_id ?? user.id,
    ...values,
    follow_type: Number(values.follow_type),
    address: values.location ? findNearestPlace(values.location).address : '',
  }),
})

export const operations: Operations = {
  ...crud('/customer_remind', followUp),
  '/customer_remind/add': guarded('customer.remind', followUp.add),
  '/customer_remind/edit': guarded('customer.edit', followUp.edit),
  '/customer_remind/del': guarded('customer.del', followUp.del),
}
