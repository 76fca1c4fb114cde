/*
 * Answers requests about customers and suppliers, their contacts and addresses, follow-up
 * reminders, tags and the public pool. Contacts and addresses share one rule, that a row with
 * `is_default` 1 stands for its owner, and a few helpers look up, set and move that mark for both.
 * The customer form carries a contact and an address inside it: `save` strips them from the
 * customer's values, and `saved` then writes them to their own tables. Filters rely on fields that
 * `describe` derives, such as the default address and whether the user follows the customer.
 */
import type { Address, Customer, Linkman } from '../../src/types/crm'
import type { Answer, Answers, Params } from '../core/answer'
import type { Context } from '../core/context'
import { crud, entity, logOf, writeLog } from '../core/entity'
import { page } from '../core/query'
import { regionPath } from '../records/regions'
import { personName } from './people'

const followTypes = { 1: '上门跟单', 2: '电话跟单', 3: '网络跟单' }

/**
 * Contacts and addresses carry the same owner keys and the same `is_default` mark, so the helpers
 * below can treat them alike.
 */
type Owned = Linkman | Address

/** The contact or address that stands for its customer or supplier. */
function defaultOf<R extends Owned>(rows: R[], key: 'customer_id' | 'supplier_id', id: number) {
  // A deleted row does not count even if it still carries the mark, which leaves its owner free to
  // get a new default. The result is null, not undefined, when there is none.
  return rows.find(row => row[key] === id && row.is_default === 1 && row.del !== 1) ?? null
}

/** An owner's first contact or address becomes the default one. */
function ensureDefault(rows: Owned[], row: Owned, key: 'customer_id' | 'supplier_id') {
  // With no default yet the row gets 1. Otherwise it keeps its own mark, or gets 2 if it has none.
  // A row that already is the default finds itself here and so stays at 1.
  row.is_default = defaultOf(rows, key, row[key]!) ? row.is_default || 2 : 1
}

/**
 * The customer form sends its contact and address as JSON texts. An empty or absent text gives
 * undefined, which `keepDefault` takes as nothing to write; malformed text throws.
 */
const parseJson = (text: unknown) => typeof text === 'string' && text ? JSON.parse(text) : undefined

/** Completes the region above the deepest code and writes the address out in full. */
function completeAddress(values: Params) {
  // Only the deepest code that was given is looked up, and the codes above it come from the path.
  // They stand after the spread, so they replace what the form sent, and levels below the deepest
  // become undefined. With a province, a city and no street, `full_address` is the two names with
  // one space between them, since empty parts are filtered out.
  const path = regionPath(values.area_code || values.city_code || values.province_code)
  const { region, region_address, ...kept } = values
  return {
    is_accurate: 2,
    location: '',
    ...kept,
    province_code: path[0]?.code,
    city_code: path[1]?.code,
    area_code: path[2]?.code,
    full_address: [...path.map(({ name }) => name), values.address].filter(Boolean).join(' '),
  }
}

function describeAddress(row: Address) {
  // Levels that the path lacks come out as undefined, and just the names are passed on, without
  // the codes.
  const [province, city, area] = regionPath(row.area_code || row.city_code).map(({ name }) => ({ name }))
  return { province, city, area }
}

export const customer = entity('customer', {
  search: ['name', 'code', 'default_linkman.name', 'default_linkman.mobile'],
  codePrefix: 'KH',
  // `followed` depends on who asks: 1 if the session's user follows the customer, 2 if not or if
  // there is no session. A tag that no longer exists leaves an empty name between the commas.
  describe: (row, { store, session }) => ({
    default_linkman: defaultOf(store.linkman, 'customer_id', row.id),
    default_address: defaultOf(store.address, 'customer_id', row.id),
    resp_user: personName(store, row.resp_user_id),
    tag_names: row.tag_ids.map(id => store.customer_tag.find(tag => tag.id === id)?.name ?? '').join(','),
    followed: store.customer_follow.some(({ user_id, customer_id }) => user_id === session?.user_id && customer_id === row.id) ? 1 : 2,
    last_log: logOf(store, 'customer', row.id)[0] ?? null,
    km: null,
    editAccessible: true,
    delAccessible: true,
  }),
  filter: (row, { belonging, linkman_name, province_code, city_code, area_code }, context) => {
    const { store } = context
    const place = row.default_address
    // An empty or zero `belonging` switches that test off. The name is sought among all contacts
    // of the customer, not just the default one. The region is compared with the default address
    // alone, so a customer without one fails as soon as a region code is wanted.
    return (!Number(belonging) || belongsTo(context, row, Number(belonging)))
      && (!linkman_name || store.linkman.some(({ customer_id, name }) => customer_id === row.id && name.includes(linkman_name)))
      && [[province_code, place?.province_code], [city_code, place?.city_code], [area_code, place?.area_code]].every(([wanted, code]) => !wanted || Number(wanted) === code)
  },
  // The contact and address parts are taken out so that they do not end up on the customer row;
  // `saved` reads them again from the request. The responsible user stays the same on an edit
  // unless the form names one, and falls to the current user if there was none.
  save: ({ linkman, phone, region, region_address, address, tag_ids = [], ...values }, { user }, before) => ({
    in_sea: 2,
    is_supplier: 2,
    resp_user_id: before?.resp_user_id ?? user.id,
    ...values,
    tag_ids: tag_ids.map(Number),
  }),
  // This step needs the ID of the customer row, so it can only follow the saving of the customer.
  saved: (row, { store, params, enterpriseId }) => {
    const place = parseJson(params.address)
    keepDefault(store.linkman, row.id, parseJson(params.linkman), enterpriseId)
    keepDefault(store.address, row.id, place && completeAddress(place), enterpriseId)
  },
})

/** 1 customers of the user's teams, 2 the user's own, 3 those that the user follows */
function belongsTo({ store, user }: Context, row: Customer, range: number) {
  // A customer in nobody's care has no owner, so ranges 1 and 2 both turn it down. For range 1 a
  // single shared team is enough.
  const owner = store.user.find(({ id }) => id === row.resp_user_id)
  if (range === 1)
    return Boolean(owner?.team_ids.some(id => user.team_ids.includes(id)))
  return range === 2 ? owner?.id === user.id : row.followed === 1
}

/** Writes the contact or address that the customer form carries into the customer's default one. */
function keepDefault(rows: Owned[], customer_id: number, values: Params | undefined, enterprise_id: number) {
  if (!values)
    return
  // The form's `id` is dropped, since copying it onto the stored row would change that row's
  // identity.
  const { id, default_linkman, ...own } = values
  const found = defaultOf(rows, 'customer_id', customer_id)
  // An existing default is updated in place; otherwise a new row is added and marked as the
  // default. Its ID is the highest one plus 1, so 3 and 7 lead to 8, and the 0 in `Math.max` makes
  // an empty table start at 1.
  if (found)
    Object.assign(found, own)
  else
    rows.push({ fieldValueList: [], ...own, id: Math.max(0, ...rows.map(row => row.id)) + 1, enterprise_id, customer_id, is_default: 1, del: 2 } as unknown as Linkman & Address)
}

function contacts(table: 'linkman' | 'supplier_linkman', key: 'customer_id' | 'supplier_id') {
  return entity(table, {
    search: ['name', 'mobile'],
    // The table is read from the store at the time of the call, and the mark is settled after the
    // row itself has been saved.
    saved: (row, { store }) => ensureDefault(store[table], row, key),
  })
}
function places(table: 'address' | 'supplier_address', key: 'customer_id' | 'supplier_id') {
  return entity(table, {
    search: ['full_address'],
    describe: describeAddress,
    save: completeAddress,
    saved: (row, { store }) => ensureDefault(store[table], row, key),
  })
}

export const linkman = contacts('linkman', 'customer_id')
export const address = places('address', 'customer_id')
const supplierLinkman = contacts('supplier_linkman', 'supplier_id')
const supplierAddress = places('supplier_address', 'supplier_id')

const supplier = entity('supplier', {
  codePrefix: 'GYS',
  describe: (row, { store }) => ({
    default_linkman: defaultOf(store.supplier_linkman, 'supplier_id', row.id),
    default_address: defaultOf(store.supplier_address, 'supplier_id', row.id),
  }),
})

const remind = entity('customer_remind', {
  search: ['customer.name', 'content'],
  // Both `user` and `follow_user` come from the same `user_id`.
  describe: (row, { store }) => ({
    customer: store.customer.find(({ id }) => id === row.customer_id),
    linkman: store.linkman.find(({ id }) => id === row.linkman_id),
    follow_type_name: followTypes[row.follow_type],
    next_time_formatter: row.next_time ?? '',
    user: personName(store, row.user_id),
    follow_user: personName(store, row.user_id),
  }),
  // An edit keeps the first author of the reminder unless the form sends a `user_id`. The address
  // is set last: without a location it is emptied, and with one it keeps the earlier address or
  // falls back to the fixed text.
  save: (values, { user }, before) => ({
    has_remind: 2,
    location: '',
    user_id: before?.user_id ?? user.id,
    ...values,
    follow_type: Number(values.follow_type),
    address: values.location ? before?.address || '江苏省 苏州市 吴中区 东吴南路' : '',
  }),
})

/** Makes one contact or address its owner's default and takes the mark from the others. */
function setDefault(rows: (context: Context) => Owned[]): Answer {
  // If the ID is not found, no mark changes and the answer is still an empty success.
  return (context) => {
    const all = rows(context)
    const chosen = all.find(({ id }) => id === Number(context.params.id))
    for (const row of all) {
      // Both owner keys are compared, so one function serves contacts and addresses of customers
      // and of suppliers: the key that a table does not use is equal on both sides. Choosing the
      // second of three rows of one owner leaves the marks 2, 1, 2.
      if (chosen && row.customer_id === chosen.customer_id && row.supplier_id === chosen.supplier_id)
        row.is_default = row === chosen ? 1 : 2
    }
    return {}
  }
}

function defaultFirst(list: Answer): Answer {
  return async (context) => {
    // Sorts only the rows that `list` returned, with mark 1 before mark 2. The sort works on a
    // copy and is stable, so the other rows keep their order.
    const { data, count } = await list(context)
    return { data: (data as Owned[]).toSorted((a, b) => a.is_default - b.is_default), count }
  }
}

function remark(table: 'customer' | 'supplier', { find }: Pick<typeof customer, 'find'>): Answer {
  return (context) => {
    const row = find(context)
    // A new remark replaces the old one on the row, while its text also goes into the log.
    row.remark = context.params.remark
    writeLog(context, table, row.id, '动态', context.params.remark)
    return {}
  }
}

function setSea(in_sea: 1 | 2, name: string): Answer {
  return (context) => {
    const row = customer.find(context) as Customer
    // Moving a customer into the pool clears the responsible user, and taking it out makes the
    // caller responsible, so the two fields change together.
    Object.assign(row, { in_sea, resp_user_id: in_sea === 1 ? null : context.user.id })
    writeLog(context, 'customer', row.id, name)
    return {}
  }
}

/** How many records each tab of the customer page holds. */
function tabCounts(context: Context, id: number) {
  const { store } = context
  const tabs = { remind: store.customer_remind, linkman: store.linkman, address: store.address, contract_quotation_bill: store.contract_quotation_bill, customer_contract: store.customer_contract, single: store.single }
  // The keys are built from the tab names: two live reminders and a deleted one give a
  // `remind_count` of 2.
  return Object.fromEntries(Object.entries(tabs).map(([tab, rows]) =>
    [`${tab}_count`, rows.filter(row => row.customer_id === id && row.del !== 1).length]))
}

/** The customers that somebody looks after, or those of the public pool. */
const customers = (in_sea: 1 | 2): Answer => context => page(customer.select(context).filter(row => row.in_sea === in_sea), context.params)

/**
 * Where a path occurs twice, the later entry wins, so the answers written after a `crud` spread
 * take precedence over it.
 */
export const answers: Answers = {
  ...crud('/customer', customer),
  '/customer/list': customers(2),
  '/customer/sea_list': customers(1),
  '/customer/detail': async (context) => {
    const { data } = await customer.detail(context)
    return { data: { ...data as Customer, ...tabCounts(context, (data as Customer).id) } }
  },
  '/customer/follow': ({ store, user, params }) => {
    const customer_id = Number(params.id)
    // The old link is removed first in either case, so following twice does not store it twice; a
    // direction other than 1 just unfollows.
    store.customer_follow = store.customer_follow.filter(row => row.user_id !== user.id || row.customer_id !== customer_id)
    if (Number(params.direction) === 1)
      store.customer_follow.push({ user_id: user.id, customer_id })
    return {}
  },
  '/customer/remark': remark('customer', customer),
  '/customer/receive_from_sea': setSea(2, '领用'),
  '/customer/push2sea': setSea(1, '放入公海'),
  '/customer_tag/list': ({ store }) => ({ data: store.customer_tag }),
  '/customer/edit_customer_tags': (context) => {
    const row = customer.find(context)
    // The list replaces the earlier tags as a whole, and a request without `tag_ids` removes them
    // all.
    row.tag_ids = (context.params.tag_ids ?? []).map(Number)
    writeLog(context, 'customer', row.id, '修改标签')
    return {}
  },
  '/customer/accurate_location': ({ store, params }) => {
    const row = store.address.find(({ id }) => id === Number(params.address_id))
    if (row)
      row.accurate_location = params.accurate_location
    return {}
  },
  '/autocomplete/customer': context => ({ data: customer.select(context) }),

  ...crud('/linkman', linkman),
  '/linkman/list': defaultFirst(linkman.list),
  '/linkman/get_customer_linkman_list': defaultFirst(linkman.list),
  '/linkman/set_default': setDefault(({ store }) => store.linkman),
  '/dropdown/linkman': defaultFirst(linkman.list),

  ...crud('/address', address),
  '/address/list': defaultFirst(address.list),
  '/address/get_customer_address_list': defaultFirst(address.list),
  '/address/set_default': setDefault(({ store }) => store.address),

  ...crud('/customer_remind', remind),

  ...crud('/supplier', supplier),
  '/supplier/remark': remark('supplier', supplier),
  '/supplier_tag/list': ({ store }) => ({ data: store.customer_tag }),
  '/autocomplete/supplier': context => ({ data: supplier.select(context) }),
  ...crud('/supplier_linkman', supplierLinkman),
  '/supplier_linkman/get_supplier_linkman_list': defaultFirst(supplierLinkman.list),
  '/supplier_linkman/set_default': setDefault(({ store }) => store.supplier_linkman),
  '/dropdown/supplier_linkman': defaultFirst(supplierLinkman.list),
  ...crud('/supplier_address', supplierAddress),
  '/supplier_address/get_supplier_address_list': defaultFirst(supplierAddress.list),
  '/supplier_address/set_default': setDefault(({ store }) => store.supplier_address),
  '/dropdown/supplier_address': defaultFirst(supplierAddress.list),
}
