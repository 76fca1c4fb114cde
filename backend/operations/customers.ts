import type { Customer } from '../../src/types/crm'
import { guarded } from '../core/operation'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import { crud, entity, getLog, writeLog } from '../core/entity'
import { paginate } from '../core/query'
import { getModule } from '../core/registry'
import { getKilometers } from '../records/regions'
import { findDefault, saveDefaults } from './contacts'
import { getUserSummary } from './people'

/** Tables of the records that belong to a customer, by the tab on the customer's detail page. */
const tablesByTab = {
  remind: 'customer_remind',
  linkman: 'linkman',
  address: 'address',
  contract_quotation_bill: 'contract_quotation_bill',
  customer_contract: 'customer_contract',
  customer_financier: 'customer_financier',
  invoice: 'customer_invoice',
  sales_expense: 'sales_expense',
  single: 'single',
} as const

const customer = entity('customer', {
  search: ['name', 'code', 'default_linkman.name', 'default_linkman.mobile'],
  codePrefix: 'KH',
  permission: 'customer.view',
  owners: ({ resp_user_id }) => [resp_user_id],
  describe: (row, context) => {
    const { store, session } = context
    const default_address = findDefault(store.address, 'customer_id', row.id)
    const km = getKilometers(session && context.user.location, default_address?.accurate_location || default_address?.location)
    return {
      default_linkman: findDefault(store.linkman, 'customer_id', row.id),
      default_address,
      resp_user: getUserSummary(store, row.resp_user_id),
      tag_names: row.tag_ids.map(id => store.customer_tag.find(tag => tag.id === id)?.name ?? '').join(','),
      followed: store.customer_follow.some(({ user_id, customer_id }) => user_id === session?.user_id && customer_id === row.id) ? 1 : 2,
      last_log: getLog(store, 'customer', row.id)[0] ?? null,
      km,
      // Customers without a position are sorted as the most distant ones.
      distance: km ?? Infinity,
      editAccessible: Boolean(session && context.getPermission('customer.edit')),
      delAccessible: Boolean(session && context.getPermission('customer.del')),
    }
  },
  detail: ({ id }, context) => Object.fromEntries(Object.entries(tablesByTab)
    .map(([tab, table]) => [`${tab}_count`, getModule(table)!.select(context, { customer_id: id }).length])),
  filter: (row, { belonging, linkman_name, province_code, city_code, area_code }, context) => {
    const address = row.default_address
    const matchesCode = (filterValue: unknown, code?: number) => !filterValue || Number(filterValue) === code
    return (!Number(belonging) || matchesBelonging(context, row, Number(belonging)))
      && (!linkman_name || context.store.linkman.some(({ customer_id, name }) => customer_id === row.id && name.includes(linkman_name)))
      && matchesCode(province_code, address?.province_code)
      && matchesCode(city_code, address?.city_code)
      && matchesCode(area_code, address?.area_code)
  },
  // `saveDefaults` stores the contact and the address in their own tables.
  toStored: ({ linkman, phone, region, region_address, address, is_accurate, location, tag_ids = [], ...values }, { user }, stored) => ({
    in_sea: 2,
    is_supplier: 2,
    resp_user_id: stored?.resp_user_id ?? user.id,
    ...values,
    tag_ids: tag_ids.map(Number),
  }),
  afterSave: (row, context) => saveDefaults(context, row.id),
})

/**
 * Whether the customer matches the filter `belonging`: 1 for customers of the user's teams, 2 for the user's own
 * customers, 3 for customers that the user follows.
 */
function matchesBelonging({ store, user }: Context, row: Customer, belonging: number) {
  const owner = store.user.find(({ id }) => id === row.resp_user_id)
  if (belonging === 1)
    return Boolean(owner?.team_ids.some(id => user.team_ids.includes(id)))
  return belonging === 2 ? owner?.id === user.id : row.followed === 1
}

/** Creates the operation that moves a customer to the public pool (1), or from there to the current user (2). */
function createMove(in_sea: 1 | 2, name: string): Operation {
  return (context) => {
    const row = customer.find(context)
    Object.assign(row, { in_sea, resp_user_id: in_sea === 1 ? null : context.user.id })
    writeLog(context, 'customer', row.id, name)
    return {}
  }
}

/** Creates the operation that lists the customers in the public pool (1), or those outside of it (2). */
function createList(in_sea: 1 | 2): Operation {
  return context => paginate(customer.select(context).filter(row => row.in_sea === in_sea), context.params)
}

export const operations: Operations = {
  ...crud('/customer', customer),
  '/customer/list': createList(2),
  '/customer/sea_list': createList(1),
  '/customer/add': guarded('customer.add', customer.add),
  '/customer/edit': guarded('customer.edit', customer.edit),
  '/customer/del': guarded('customer.del', (context) => {
    const { id } = customer.find(context)
    for (const row of Object.values(tablesByTab).flatMap(table => context.store[table].filter(({ customer_id }) => customer_id === id)))
      row.del = 1
    return customer.del(context)
  }),
  '/customer/enable': guarded('customer.enable', customer.enable),
  '/customer/disable': guarded('customer.enable', customer.disable),
  '/customer/remark': guarded('customer.edit', customer.remark),
  '/customer/receive_from_sea': createMove(2, '领用'),
  '/customer/push2sea': createMove(1, '放入公海'),
  '/customer/follow': ({ store, user, params }) => {
    const customer_id = Number(params.id)
    store.customer_follow = store.customer_follow.filter(row => row.user_id !== user.id || row.customer_id !== customer_id)
    if (Number(params.direction) === 1)
      store.customer_follow.push({ user_id: user.id, customer_id })
    return {}
  },
  '/customer_tag/list': ({ store }) => ({ data: store.customer_tag }),
  '/customer/edit_customer_tags': guarded('customer.edit', (context) => {
    const row = customer.find(context)
    row.tag_ids = (context.params.tag_ids ?? []).map(Number)
    writeLog(context, 'customer', row.id, '修改标签')
    return {}
  }),
  '/autocomplete/customer': context => ({ data: customer.select(context) }),
}
