/*
 * Tests the customer endpoints: derived counts, address edits, the public pool, sorting and
 * permissions. Requests go through `ask`, whose optional third argument is the ID of the user who
 * sends them. Some tests also change `store` directly to set up a situation, and the next request
 * is expected to see that change. Both variables are replaced before each test, so no test depends
 * on the edits of another.
 */
import { beforeEach, expect, it } from 'vitest'
import { busyCustomerId } from './records/customers'
import type { Store } from './records'
import { freshRecords } from './testing'

let store: Store
let ask: ReturnType<typeof freshRecords>['ask']

beforeEach(() => {
  ({ store, ask } = freshRecords())
})

const getDetail = async (id: number) => (await ask('/customer/detail', { id })).data

it('updates a customer when its contacts, addresses and follow-ups change', async () => {
  const before = await getDetail(busyCustomerId)
  expect(before.remind_count).toBeGreaterThan(15)
  // The second page has rows only if the log holds at least 16 entries, so this customer must keep
  // a long history in the demo records.
  expect((await ask('/customer/log', { busi_id: busyCustomerId, pageNo: 2, pageSize: 15 })).data.data.length).toBeGreaterThan(0)

  const { data: contact } = await ask('/linkman/add', { id: '', name: '新联系人', mobile: '', customer_id: String(busyCustomerId) })
  // The default contact changes through this separate request; the detail below must then show the
  // new contact as `default_linkman`.
  await ask('/linkman/set_default', { id: contact.id })
  await ask('/address/add', {
    customer_id: busyCustomerId,
    province_code: 440310,
    city_code: 440310,
    area_code: 440310,
    address: '坑梓街道 1 号',
    is_accurate: 1,
    location: '114.1,22.6',
  })
  const followUp = {
    customer_id: busyCustomerId,
    linkman_id: contact.id,
    follow_type: 1,
    content: '看样机',
    next_time: '2020-01-01 10:00',
    location: '114.05,22.54',
  }
  const { data: { id } } = await ask('/customer_remind/add', followUp)
  // The request sent only coordinates and IDs. The address text, the type name and the contact are
  // expected to be filled in by the backend.
  expect((await ask('/customer_remind/detail', { id })).data).toMatchObject({
    follow_type_name: '上门跟单',
    has_remind: 1,
    address: expect.stringContaining('深圳市'),
    linkman: { name: '新联系人' },
  })

  // One contact, one address and one follow-up were added, so each count must be exactly one
  // higher than before. Comparing with `before` keeps the test independent of the number of demo
  // records.
  expect(await getDetail(busyCustomerId)).toMatchObject({
    default_linkman: { name: '新联系人', is_default: 1 },
    remind_count: before.remind_count + 1,
    linkman_count: before.linkman_count + 1,
    address_count: before.address_count + 1,
  })
  await ask('/customer/del', { id: busyCustomerId })
  // Deleting the customer must also remove its follow-ups from the list.
  expect((await ask('/customer_remind/list', { customer_id: busyCustomerId })).count).toBe(0)
})

it('returns tab counts of a customer that match the lists that the user can see', async () => {
  // Maps the prefix of a count in the customer detail to the path of its list. For example,
  // `invoice_count` must equal the `count` of `/customer_invoice/list`.
  const lists = {
    remind: 'customer_remind',
    linkman: 'linkman',
    address: 'address',
    contract_quotation_bill: 'contract_quotation_bill',
    customer_contract: 'customer_contract',
    customer_financier: 'customer_financier',
    invoice: 'customer_invoice',
    sales_expense: 'sales_expense',
    single: 'single',
  }
  const [administrator, salesman] = [1, 3]
  // Makes the salesman responsible for the customer, so that the second round asks as a user to
  // whom the customer belongs.
  store.customer.find(({ id }) => id === busyCustomerId)!.resp_user_id = salesman
  for (const user of [administrator, salesman]) {
    // The requests of one user start together; `Promise.all` below waits for them before the pairs
    // become the expected object.
    const counts = Object.entries(lists)
      .map(async ([tab, path]) => [`${tab}_count`, (await ask(`/${path}/list`, { customer_id: busyCustomerId }, user)).count])
    expect((await ask('/customer/detail', { id: busyCustomerId }, user)).data).toMatchObject(Object.fromEntries(await Promise.all(counts)))
  }
})

it('keeps the position selected on the map until the form sends another address', async () => {
  const id = store.address.find(({ is_accurate, is_default }) => is_accurate === 1 && is_default === 1)!.customer_id!
  const { default_address: before } = await getDetail(id)
  // The position is sent twice: beside the address, where `location` is always the old one, and
  // optionally inside the address JSON.
  const save = (address: object, is_accurate: number) =>
    ask('/customer/edit', { id, name: '客户', is_accurate, location: before.location, address: JSON.stringify(address) })
  // Sends the same address text without a position of its own, so nothing may change.
  await save({ address: before.address }, 1)
  expect((await getDetail(id)).default_address).toEqual(before)
  // Here the JSON has an empty `location` while the outer field still has the old one. The
  // expected result is empty, so the value in the JSON must win.
  await save({ province_code: 310000, city_code: 310100, area_code: 310101, address: '外滩 1 号', is_accurate: 2, location: '' }, 2)
  // The unchanged `id` shows that the default address is edited in place and not replaced by a new
  // record.
  expect((await getDetail(id)).default_address)
    .toMatchObject({ id: before.id, full_address: '上海市 上海市 黄浦区 外滩 1 号', is_accurate: 2, location: '' })
})

it('moves customers to the public pool and back, and sorts them by distance', async () => {
  const getIds = async (path: string) => (await ask(path)).data.map(({ id }: { id: number }) => id)
  await ask('/customer/push2sea', { id: 3 })
  expect([await getIds('/customer/list'), await getIds('/customer/sea_list')])
    .toEqual([expect.not.arrayContaining([3]), expect.arrayContaining([3])])
  await ask('/customer/receive_from_sea', { id: 3 })
  expect(await getDetail(3)).toMatchObject({ in_sea: 2, resp_user: { real_name: '陈立峰' } })

  const { data: customers } = await ask('/customer/list', { sortField: 'distance', sortOrder: 'ascend' })
  // A customer without a distance counts as infinitely far away, so it must come last.
  const distances = customers.map(({ km }: { km: number | null }) => km ?? Infinity)
  // `toSorted` returns a copy, so the received order stays intact for the comparison.
  expect(distances).toEqual(distances.toSorted((a: number, b: number) => a - b))
  // Requires at least two customers with a known distance. Otherwise a list of nothing but missing
  // distances would also pass as sorted.
  expect(distances[1]).toBeLessThan(200)
})

it('rejects operations for which the user has no permission', async () => {
  const salesman = 3
  expect((await ask('/customer/detail', { id: 3 }, salesman)).data).toMatchObject({ editAccessible: true, delAccessible: false })
  // The flag in the detail only informs the app; the request itself must be refused as well.
  expect(await ask('/customer/del', { id: 3 }, salesman)).toMatchObject({ success: false })
  expect(await ask('/user/map_user_list', {}, salesman)).toMatchObject({ success: false })
  expect(await ask('/customer/add', { name: '客户' }, salesman)).toMatchObject({ success: true })
})

it('lists only customers within the scope of the permission, but shows all users the same public pool', async () => {
  const [administrator, manager, salesman, newcomer, engineer] = [1, 2, 3, 23, 5]
  store.customer[0].resp_user_id = engineer
  // `Promise.all` keeps the order of the users, so the counts can be compared by position.
  const countForEachUser = (path: string) =>
    Promise.all([administrator, manager, salesman, newcomer].map(async user => (await ask(path, { pageNo: 1 }, user)).count))
  expect(await countForEachUser('/customer/list')).toEqual([26, 25, 6, 0])
  // A set of size 1 means that the four counts are equal, whatever their value is.
  expect(new Set(await countForEachUser('/customer/sea_list')).size).toBe(1)
  expect(await ask('/customer/detail', { id: 3 }, newcomer)).toMatchObject({ error_code: '005' })
})
