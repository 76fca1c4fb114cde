/*
 * Tests the backend over HTTP, from signed requests to the JSON, files and images that it returns.
 * One server runs for all tests, and before each of them the records are reset and a new sign-in
 * supplies the token. `ask` signs the parameters and parses the answer, while `post` sends a body
 * as it is and leaves the raw response to the test. Some tests also change `backend.store`
 * directly or make the next requests fail with `backend.next`.
 */
import { createHash } from 'node:crypto'
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { Enums } from '../src/enums'
import type { ResponseEnvelope } from '../src/types/common'
import { createBackend } from '.'

const salt = 'test-salt'
/**
 * The password test searches responses for this exact word, so both have to change together.
 */
const backend = createBackend({ salt, password: 'right' })
let url = ''
let token = ''

// The URL is known only once the server listens, so the helpers read `url` at the time of each
// request.
beforeAll(async () => { url = await backend.listen() })
beforeEach(async () => {
  // The reset has to come before the sign-in, so that the session behind the token belongs to the
  // fresh records.
  backend.reset()
  // This request still carries the token of the previous test, or an empty one at first, so
  // signing in must not depend on a valid token.
  token = (await ask('/user/login_by_pwd', { mobile: backend.account.mobile, pwd: 'right' })).data.wechat_token
})
afterAll(() => backend.close())

function signParams(params: object = {}, timestamp = Math.floor(Date.now() / 1000)) {
  // The timestamp is joined to the salt as text: for 1700000000, the hash is taken of
  // "1700000000test-salt". `params` is spread last, so a test can replace any common value,
  // including the signature.
  return { token, enterprise_id: 1, timestamp, sign: createHash('md5').update(timestamp + salt).digest('hex'), ...params }
}

const post = (path: string, body: object) => fetch(`${url}/api${path}`, { method: 'POST', body: JSON.stringify(body) })

/**
 * Rejects if the connection breaks or the body isn't JSON. Tests of such responses use `post` or
 * expect the rejection.
 */
async function ask(path: string, params: object = {}): Promise<ResponseEnvelope<any>> {
  return (await post(path, signParams(params))).json()
}

it('rejects a wrong or expired signature, and a wrong token, enterprise, password, path or record ID', async () => {
  // Each case spoils one thing in an otherwise valid request. The second has a correct signature
  // for an old time, so only its age can cause the rejection. The last case is valid and shows
  // that the others don't fail for a common reason.
  const cases: [path: string, params: object, response: object][] = [
    ['/user/info', signParams({ sign: 'wrong' }), { success: false }],
    ['/user/info', signParams({}, 1_700_000_000), { success: false }],
    ['/user/info', signParams({ token: 'gone' }), { success: false, error_code: '001' }],
    ['/user/info', signParams({ enterprise_id: 2 }), { success: false }],
    ['/user/login_by_pwd', signParams({ mobile: backend.account.mobile, pwd: 'wrong' }), { success: false }],
    ['/no/such', signParams(), { success: false, msg: expect.stringContaining('/no/such') }],
    ['/customer/detail', signParams({ id: 9999 }), { success: false, error_code: '005' }],
    ['/user/info', signParams(), { success: true, data: { real_name: '陈立峰' } }],
  ]
  for (const [path, params, response] of cases)
    expect(await (await post(path, params)).json()).toMatchObject(response)
})

it('never sends passwords', async () => {
  // The search runs on the JSON text, quotes included, so it finds the password at any depth and
  // under any key.
  for (const path of [
    '/user/info',
    '/user/detail',
    '/user/enterprise_user_list',
    '/dropdown/all_user',
    '/field/association_object_data_auto_complete',
  ])
    expect(JSON.stringify(await ask(path, { id: 1, module: 'user' }))).not.toContain('"right"')
})

it('returns lists in pages, filtered and sorted', async () => {
  // `count` is the total before paging. With 26 customers and 5 per page, pages 1 to 5 are full
  // and page 6 has one row.
  const first = await ask('/customer/list', { pageNo: 1, pageSize: 5, del: 2 })
  const last = await ask('/customer/list', { pageNo: 6, pageSize: 5, del: 2 })
  expect([first.data.length, first.count, last.data.length]).toEqual([5, 26, 1])

  // The conditions are combined, so only a record that meets all of them is left.
  const found = await ask('/customer/list', {
    keyword: '上海',
    province_code: 310000,
    resp_user_name: '周',
    created_at_start: '2000-01-01',
    sortField: 'code',
    sortOrder: 'ascend',
  })
  expect(found.data.map(({ code }: { code: string }) => code)).toEqual(['KH0003'])
  // A category includes its subcategories, and IDs may be strings.
  expect((await ask('/device/list', { category_id: '10' })).count).toBe(9)
})

it('includes the whole first and last day of a date range, and compares numbers as numbers', async () => {
  const { data } = await ask('/customer/list')
  // The response holds a copy, so the stored record has to be looked up by its ID before it can be
  // changed.
  Object.assign(backend.store.customer.find(({ id }) => id === data[0].id)!, { created_at: '2024-05-07 16:40:00', visits: 1234 })
  const isFoundBy = async (params: object) => (await ask('/customer/list', params)).data.some(({ id }: { id: number }) => id === data[0].id)
  // The record was created on May 7 at 16:40. An end at midnight stands for that whole day, so
  // `2024-05-07 00:00:00` still includes it. Any other time is exact: a range that starts at 17:00
  // misses it. An end on May 6 covers that day but not the next.
  const cases: [from: unknown, to: unknown, isFound: boolean][] = [
    ['2024-05-06 00:00:00', '2024-05-07 00:00:00', true],
    ['2024/05/07', '2024/05/07', true],
    ['2024-05-07 16:00:00', '2024-05-07 17:00:00', true],
    ['2024-05-07 17:00:00', '2024-05-08 00:00:00', false],
    ['2024-05-05 00:00:00', '2024-05-06 00:00:00', false],
  ]
  for (const [created_at_start, created_at_end, isFound] of cases) {
    // The range is repeated on both sides so that a failure shows which case it was.
    expect([created_at_start, created_at_end, await isFoundBy({ created_at_start, created_at_end })])
      .toEqual([created_at_start, created_at_end, isFound])
  }
  // Compared as text, "1234" would come before "20" and both results would be reversed.
  expect([await isFoundBy({ visits_end: 20 }), await isFoundBy({ visits_start: 20 })]).toEqual([false, true])
})

it('returns only the records of the requested enterprise', async () => {
  // This `enterprise_id` replaces the 1 from `signParams`. Unlike `/user/info` in the first test,
  // this path accepts another enterprise than the user's.
  expect((await ask('/goods/portal_goods_list', { enterprise_id: 2 })).data.map(({ code }: { code: string }) => code).sort())
    .toEqual(['QH001', 'QH002', 'QH003'])
})

it('has unique record IDs, and a second enterprise with fields of every type and a required field on every form', () => {
  // `field` is examined for its coverage and left out of the ID check below.
  const { field, ...tables } = backend.store
  const getFields = (enterprise: number) =>
    field.filter(({ enterprise_id, module }) => enterprise_id === enterprise && !/^gallery|^INSPECTION/.test(module))
  const modulesWithRequiredField = getFields(2).filter(({ must_fill }) => must_fill === 1).map(({ module }) => module)
  // An empty result means that each of these modules with fields in enterprise 1 has a required
  // field in enterprise 2.
  expect(getFields(1).filter(({ module }) => !modulesWithRequiredField.includes(module))).toEqual([])
  // A type may also be given as `me_type` in the JSON of `data`, so both places count. Missing or
  // empty `data` is read as an empty object.
  const types = getFields(2).flatMap(({ type, data = '' }) => [type, JSON.parse(data || '{}').me_type])
  expect(Object.values(Enums.FIELD_TYPE).filter(({ v }) => !types.includes(v))).toEqual([])

  for (const [table, rows] of Object.entries(tables)) {
    // Tables that aren't arrays and rows without an ID contribute nothing.
    const ids = Array.isArray(rows) ? rows.flatMap(row => (row as { id?: number }).id ?? []) : []
    // The set drops duplicates, so a repeated ID makes it smaller than the list.
    expect([table, new Set(ids).size]).toEqual([table, ids.length])
  }
})

it('stores the extension fields, the contact and the address of a new customer', async () => {
  const { data } = await ask('/customer/add', {
    name: '新客户',
    linkman: JSON.stringify({ name: '张三', mobile: '13912345678' }),
    address: JSON.stringify({ area_code: 320583, address: '前进路 1 号' }),
    tag_ids: ['2'],
    e___1: 3,
    e___4: '1,2',
  })
  // The ID is sent as a string on purpose, since the lookup must accept both forms.
  const customer = (await ask('/customer/detail', { id: String(data.id) })).data
  expect(customer).toMatchObject({
    tag_names: '老客户',
    default_linkman: { name: '张三' },
    default_address: { full_address: '江苏省 苏州市 昆山市 前进路 1 号' },
  })
  // `the_key` keeps the submitted choice as text, and `the_value` has the matching labels. For
  // several choices, both are joined with commas.
  expect(customer.fieldValueList).toMatchObject([
    { field_name: 'e___1', the_key: '3', the_value: '医疗器械', field: { label: '所属行业' } },
    { field_name: 'e___4', the_key: '1,2', the_value: '加工中心,激光设备' },
  ])

  // `e___4` is missing from this form. Its stored value must survive, which is why two values are
  // expected below.
  await ask('/customer/edit', { id: data.id, name: '新客户', e___1: 1 })
  expect((await ask('/customer/list', { e___1: 1, keyword: '新客户' })).data[0].fieldValueList).toHaveLength(2)
  await ask('/customer/del', { id: data.id })
  expect((await ask('/customer/list', { keyword: '新客户' })).count).toBe(0)
})

it('returns a saved layout serialized twice', async () => {
  const tabs = [{ key: 'detail', selected: true }]
  expect((await ask('/tab_config/detail', { module_name: 'customer' })).data).toEqual([])
  await ask('/tab_config/save', { module_name: 'customer', json_data: JSON.stringify(tabs) })
  const [{ json_data }] = (await ask('/tab_config/detail', { module_name: 'customer' })).data
  // `ask` has already parsed the response itself. The inner parse gives the string that was saved,
  // the outer one the tabs.
  expect(JSON.parse(JSON.parse(json_data))).toEqual(tabs)
})

it('simulates failures once or several times, then responds normally again', async () => {
  // Failures of a path are used up in the order they were added, one per request. The third
  // argument repeats one, so 1 + 1 + 2 = 4 requests fail and the fifth succeeds.
  backend.next('/user/info', { envelope: { success: false, error_code: '003', msg: '账号已在别处登录' } })
  backend.next('/user/info', { status: 500, body: 'broken' })
  backend.next('/user/info', { cut: true }, 2)
  expect(await ask('/user/info')).toMatchObject({ error_code: '003' })
  // `ask` would fail to parse "broken", so the status is read from the raw response.
  expect((await post('/user/info', signParams())).status).toBe(500)
  await expect(ask('/user/info')).rejects.toThrow()
  await expect(ask('/user/info')).rejects.toThrow()
  expect(await ask('/user/info')).toMatchObject({ success: true })
  expect(backend.calls.at(-1)).toMatchObject({ path: '/user/info', params: { enterprise_id: 1 } })
})

it('stores and serves uploaded files, but rejects types that can run scripts, and users who are signed out', async () => {
  const upload = async (name: string, path = '/upload/file') => {
    const form = new FormData()
    // Form data carries text, so the numbers among the parameters arrive as strings.
    Object.entries(signParams({ filename: name })).forEach(([key, value]) => form.append(key, String(value)))
    // The file itself is named without an extension, so the type can only come from `filename`.
    form.append('file', new File(['content'], 'upload'))
    return (await fetch(`${url}/api${path}`, { method: 'POST', body: form })).json()
  }
  const { data } = await upload('现场照片.JPG')
  expect(data).toMatchObject({ size: 7, full_url: expect.stringMatching(/^http:.*\.jpg$/) })
  // The resize instructions in the query must not affect which file is found, nor its content.
  const file = await fetch(`${data.full_url}?imageView2/2/w/32/h/32`)
  expect([await file.text(), file.headers.get('content-type')]).toEqual(['content', 'image/jpeg'])

  expect(await upload('page.html')).toMatchObject({ success: false })
  expect(await upload('drawing.svg')).toMatchObject({ success: false })
  const avatar = (await upload('me.png', '/upload/update_avatar')).data.full_url
  expect((await ask('/user/info')).data.avatar).toBe(avatar)
  // The token is still sent but no longer has a session, which `upload` treats differently from a
  // missing token.
  backend.store.session = []
  expect(await upload('late.jpg')).toMatchObject({ success: false, error_code: '001' })
})

it('finds places by position and by name, like the map service', async () => {
  // These paths are outside `/api` and are requested without a signature.
  const find = async (query: string) => (await fetch(`${url}/v3/place/${query}`)).json()
  const { pois } = await find('around?location=120.73,31.30&offset=10&page=1')
  expect([pois.length, pois[0]])
    .toEqual([10, expect.objectContaining({ cityname: '苏州市', adcode: '320506', location: expect.stringMatching(/^120\.73/) })])
  // The space separates two words that must both occur in the name, though not next to each other.
  expect((await find('text?keywords=杭州 医院')).pois).toMatchObject([{ name: '杭州人民医院' }])
  // The failure is registered without the query and still applies to a request that has one.
  backend.next('/v3/place/text', { status: 500 })
  expect((await fetch(`${url}/v3/place/text?keywords=1`)).status).toBe(500)
})

it('returns an image for every name, and a font', async () => {
  // The list includes names that don't exist. They get an SVG too, whatever the extension says.
  for (const path of [
    '/weapp/icons/index/customer.png',
    '/weapp/images/login-bg.png',
    '/img/machines/machiningCenter.png',
    '/img/no/such.png',
    '/img/machines/Nothing.png',
  ]) {
    const image = await fetch(url + path)
    expect([image.status, image.headers.get('content-type')]).toEqual([200, 'image/svg+xml'])
  }
  // The double slash in the path has to be tolerated.
  expect((await fetch(`${url}/weapp/font//DINPro-Bold.ttf`)).headers.get('content-type')).toBe('font/woff')
  expect((await fetch(`${url}/weapp/other`)).status).toBe(404)
})
