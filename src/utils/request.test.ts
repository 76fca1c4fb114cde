import { md5 } from 'js-md5'
import { beforeEach, expect, it, vi } from 'vitest'
import { reactive, readonly, watch } from 'vue'
import { send } from '@/host/http'
import { siteInfo } from '@/siteInfo'
import { changes, checkEditBack } from '@/state/changes'
import { closePage } from '@/state/navigation'
import { setFirstRoute, setPageEnterprise, updateViewer } from '@/state/sender'
import { showFormError } from '@/state/messages'
import { trackAction } from '@/state/pendingActions'
import { globalData, replaceToken, trackSilentSignIn } from '@/state/session'
import { resolveSignIn } from '@/state/signInGuard'
import { term } from '@/state/terms'
import { onSubmitFeedbackData } from '@/api/publicSingle'
import { finishDetail as publicFinishDetail } from '@/api/publicPortal'
import { finishDetail } from '@/api/single'
import type { UserRecord } from '@/types/user'
import { _post_form } from './appRequest'
import { RedirectedError, request } from './request'
import { write } from '@/host/storage'

vi.mock('@/host/http', () => ({ send: vi.fn() }))
vi.mock('@/state/navigation', () => ({ closePage: vi.fn() }))
vi.mock('@/host/loadingIndicator', () => ({ showBarLoading: () => {}, hideBarLoading: () => {} }))

const openSignIn = vi.fn()
const expiredResponse = { status: 200, body: { success: false, error_code: '001', msg: '请先登录' }, errMsg: '' }

const setPages = (...pages: object[]) => vi.stubGlobal('getCurrentPages', () => pages)
const getLastRequest = () => vi.mocked(send).mock.lastCall![0] as { url: string, data: any }

beforeEach(() => {
  vi.mocked(send).mockReset().mockResolvedValue({ status: 200, body: { data: 1 }, errMsg: 'request:ok' })
  vi.spyOn(console, 'log').mockImplementation(() => {})
  Object.assign(uni, { showToast: ({ complete }: { complete: () => void }) => complete(), navigateTo: openSignIn.mockReset() })
  Object.assign(globalData, { token: 'secret-token', enterprise_id: 7, api_root: siteInfo.siteRoot })
  resolveSignIn()
  setPages()
})

it('adds the signature to the caller\'s object without triggering watchers', async () => {
  const params = reactive<Record<string, unknown>>({ id: 1, enterprise_id: 99 })
  const watcher = vi.fn()
  watch(params, watcher, { deep: true, flush: 'sync' })
  expect(await request('/customer/detail', params)).toEqual({ data: 1 })

  const { url, data } = getLastRequest()
  expect(url).toBe(`${siteInfo.siteRoot}/customer/detail`)
  expect(data).toMatchObject({ id: 1, token: 'secret-token', enterprise_id: 7, channel: 10 })
  expect(data.sign).toBe(md5(data.timestamp + siteInfo.requestSalt))
  expect(data).not.toHaveProperty('brand_enterprise_id')
  expect(params.sign).toBe(data.sign)
  expect(watcher).not.toHaveBeenCalled()

  for (const fixed of [readonly({ id: 2 }), Object.freeze({ id: 2 })]) {
    await request('/customer/detail', fixed)
    expect(getLastRequest().data).toMatchObject({ id: 2, channel: 10 })
  }
})

it('does not replace the result of a user action with the error of a background request', async () => {
  const showToast = vi.spyOn(uni, 'showToast')
  const takeToasts = () => showToast.mock.calls.splice(0).map(([{ title }]: any) => title)
  vi.mocked(send).mockResolvedValue({ status: 200, body: { success: false, msg: '没有权限' }, errMsg: '' })
  const sendRejected = () => request('/customer_invoice/list').catch(({ msg }) => msg)
  const runAction = (run: () => Promise<unknown>) => trackAction({ key: run, page: undefined, text: '', isSent: true }, run)
  expect([await sendRejected(), takeToasts()]).toEqual(['没有权限', ['没有权限']])
  await runAction(() => showFormError('新增成功'))
  expect([await sendRejected(), takeToasts()]).toEqual(['没有权限', ['新增成功']])
  expect([await runAction(sendRejected), takeToasts()]).toEqual(['没有权限', ['没有权限']])
})

it('does not log passwords and tokens', async () => {
  vi.mocked(send)
    .mockResolvedValue({ status: 200, body: { data: { user: { wechat_token: 'secret-answer', name: '陈立峰' } } }, errMsg: '' })
  await request('/user/login_by_pwd', { mobile: '13800000001', pwd: 'secret-word' })
  const log = JSON.stringify(vi.mocked(console.log).mock.calls)
  expect(log).toContain('陈立峰')
  expect(log).not.toMatch(/secret/)
})

it('ignores the response to a user who has signed out', async () => {
  write('enterpriseId', 7)
  write('user', { id: 1 } as UserRecord)
  const signOut = request('/user/logout')
  write('user', { id: 2 } as UserRecord)
  await expect(signOut).rejects.toThrow(RedirectedError)
  expect(await request('/user/info')).toEqual({ data: 1 })
})

it('sends the enterprise that is passed to a callback request', () => {
  write('token', 'stored-token')
  globalData.token = null
  _post_form('/a', { enterprise_id: 99 })
  expect(getLastRequest().data).toMatchObject({ enterprise_id: 99, token: 'stored-token', page_url: '' })
  _post_form('/a', { enterprise_id: '0' })
  expect(getLastRequest().data).toMatchObject({ enterprise_id: 7 })
})

it('repeats rejected requests after a silent sign-in, and keeps the session if an old token is rejected', async () => {
  let signIn = () => {}
  trackSilentSignIn(new Promise(resolve => signIn = resolve))
  vi.mocked(send).mockResolvedValueOnce(expiredResponse).mockResolvedValueOnce(expiredResponse)
  const submission = trackAction({ key: 0, page: undefined, text: '', isSent: true }, () => request('/notice/add'))
  const callbackRequest = new Promise(resolve => _post_form('/user/info', {}, resolve))
  expect(await request('/customer/list')).toEqual({ data: 1 })
  expect(send).toHaveBeenCalledTimes(3)
  // Sent with the old token, but rejected after the token was replaced.
  vi.mocked(send).mockResolvedValueOnce(expiredResponse)
  const lateRequest = request('/customer/list')
  replaceToken('new-token')
  signIn()
  expect(await Promise.all([submission, callbackRequest, lateRequest])).toEqual([{ data: 1 }, { data: 1 }, { data: 1 }])
  expect(vi.mocked(send).mock.calls.slice(4).map(([{ data }]) => (data as any).token)).toEqual(['new-token', 'new-token', 'new-token'])

  vi.mocked(send).mockResolvedValueOnce(expiredResponse).mockResolvedValueOnce(expiredResponse)
  _post_form('/user/info')
  const loading = request('/customer/list')
  globalData.token = 'newest-token'
  expect(await loading).toEqual({ data: 1 })
  expect(getLastRequest().data.token).toBe('newest-token')
  expect(openSignIn).not.toHaveBeenCalled()

  // A silent sign-in can return the same token again. If it is rejected, the user has to sign in.
  replaceToken('newest-token')
  vi.mocked(send).mockResolvedValueOnce(expiredResponse)
  _post_form('/user/info')
  await vi.waitFor(() => expect(openSignIn).toHaveBeenCalled())
})

it('closes the page that has requested a missing record, even if the request was repeated after a silent sign-in', async () => {
  const [home, detail] = [{ route: 'pages/Index' }, { route: 'packageCRM/customer/Detail' }]
  let signIn = () => {}
  trackSilentSignIn(new Promise(resolve => signIn = resolve))
  vi.mocked(send)
    .mockResolvedValueOnce(expiredResponse)
    .mockResolvedValueOnce({ ...expiredResponse, body: { success: false, error_code: '005' } })
  setPages(home, detail)
  const result = expect(request('/customer/detail')).rejects.toThrow(RedirectedError)
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  setPages(home)
  signIn()
  await result
  expect(vi.mocked(closePage).mock.lastCall).toEqual([detail])
})

it('closes the first page of the app if its record doesn\'t exist, but never a tab page', async () => {
  vi.mocked(send).mockResolvedValue({ status: 200, body: { error_code: '005' }, errMsg: '' })
  for (const [route, closeCount] of [['packageCRM/customer/Detail', 1], ['pages/My', 0]] as const) {
    vi.mocked(closePage).mockClear()
    setPages()
    const result = expect(request('/customer/detail')).rejects.toBeDefined()
    setPages({ route })
    await result
    expect(closePage).toHaveBeenCalledTimes(closeCount)
  }
})

it.each([['001', openSignIn], ['003', openSignIn], ['005', closePage]])('rejects the request if error %s opens the sign-in page or closes the page, and still shows later errors', async (error_code, navigate) => {
  vi.mocked(send).mockResolvedValue({ status: 200, body: { success: false, error_code, msg: '' }, errMsg: '' })
  await expect(trackAction({ key: 0, page: undefined, text: '', isSent: true }, () => request('/notice/add')))
    .rejects
    .toThrow(RedirectedError)
  const complete = vi.fn()
  _post_form('/msg/not_read_msg_count', {}, undefined, undefined, complete)
  await vi.waitFor(() => expect(complete).toHaveBeenCalled())
  expect(navigate).toHaveBeenCalled()

  const showToast = vi.spyOn(uni, 'showToast')
  vi.mocked(send).mockRejectedValue({})
  await expect(request('/customer/list')).rejects.toBeDefined()
  expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '请求失败' }))
})

const list = { route: 'packageCRM/customer/List' }
const login = { route: 'pages/Login' }

it.each([
  ['is repeated after the user has signed in', [expiredResponse], [list], 'new-token', 'new-token'],
  ['is rejected if the user closes the sign-in page', [expiredResponse], [list], null, RedirectedError],
  ['is rejected if its page is no longer open', [expiredResponse], [login], 'new-token', RedirectedError],
  ['is repeated only once', [expiredResponse, expiredResponse], [list], 'new-token', RedirectedError],
] as const)('a request that loads data with an expired session %s', async (_, responses, pages, token, outcome) => {
  responses.forEach(response => vi.mocked(send).mockResolvedValueOnce(response))
  setPages(list)
  const result = request('/customer/list').then(() => getLastRequest().data.token, reason => reason.constructor)
  await vi.waitFor(() => expect(openSignIn).toHaveBeenCalledTimes(1))
  setPages(...pages)
  globalData.token = token
  resolveSignIn()
  expect(await result).toBe(outcome)
})

it('notifies open pages if a submission is rejected, but not if loading fails', async () => {
  changes.splice(0)
  vi.mocked(send).mockResolvedValue({ status: 200, body: { success: false, msg: '维修单已被接单' }, errMsg: '' })
  const submitRejected = () => request('/device_order/receive').catch(() => checkEditBack(changes, 'device_order'))
  expect(await submitRejected()).toBe(false)
  const [detail, form] = [{ route: 'packagePlanDevice/deviceOrder/Detail' }, { route: 'packagePlanDevice/deviceOrder/Edit' }]
  setPages(detail, form)
  const submission = trackAction({ key: 0, page: form, text: '', isSent: true }, submitRejected)
  // In WeChat, the user can leave a page while it is sending.
  setPages(detail)
  expect(await submission).toBe(true)
})

it('sends requests of customer pages without the staff member\'s token, and uses it again when they have closed', async () => {
  const [staff, scanned, other, selector, linked] = [
    'packageCRM/customer/List',
    'packageSinglePage/ProductScanDetail',
    'packageSinglePage/Research',
    'packageSelector/GoodsRepairSelector',
    'packageSinglePage/DeviceOrderSign',
  ].map(route => ({ route }))
  setPageEnterprise(scanned, { id: () => 12, terms: () => ({ 'customer.name': '会员' }) })
  setPageEnterprise(other, { id: () => 13, terms: () => undefined })
  const sendAndGetSender = async () => {
    await request('/mobile_card_config/detail_by_share', { enterprise_id: 99 })
    const { token, enterprise_id } = getLastRequest().data
    return [token, enterprise_id]
  }
  setPages(staff, scanned, selector)
  expect(await sendAndGetSender()).toEqual(['', 12])
  _post_form('/enterprise/location2address_by_miniapp')
  expect(getLastRequest().data).toMatchObject({ token: '', enterprise_id: 12 })
  expect(term('customer.name')).toBe('会员')
  setPages(staff, scanned, { route: '__plugin__/wxdummyplugin00001/pages/index' })
  expect(await sendAndGetSender()).toEqual(['', 12])
  setPages(scanned, linked, selector)
  expect(await sendAndGetSender()).toEqual(['secret-token', 7])
  expect(term('customer.name')).toBe('客户')
  setPages(scanned)
  updateViewer()
  // Another page is replacing it.
  setPages()
  expect(await sendAndGetSender()).toEqual(['', 12])
  setPages(staff)
  updateViewer()
  setPages(staff, scanned, other)
  expect(await sendAndGetSender()).toEqual(['', 13])
  expect(term('customer.name')).toBe('客户')

  vi.mocked(send).mockResolvedValue(expiredResponse)
  await expect(request('/single/list')).rejects.toMatchObject({ msg: '请先登录' })
  setPages(staff)
  const result = request('/customer/list')
  setPages(staff, scanned)
  await expect(result).rejects.toMatchObject({ msg: '请先登录' })
  expect(openSignIn).not.toHaveBeenCalled()

  setPages(staff)
  vi.mocked(send).mockResolvedValue({ status: 200, body: {}, errMsg: '' })
  expect(await sendAndGetSender()).toEqual(['secret-token', 7])
})

it('sends no token if the app starts with a customer page that has not opened yet', async () => {
  setFirstRoute('packageSinglePage/ProductScanDetail')
  _post_form('/enterprise/get_tencent_map_key')
  expect(getLastRequest().data.token).toBe('')
  vi.mocked(send).mockResolvedValueOnce(expiredResponse)
  await expect(request('/single/list')).rejects.toMatchObject({ msg: '请先登录' })
  expect(openSignIn).not.toHaveBeenCalled()
  updateViewer()
  _post_form('/enterprise/get_tencent_map_key')
  expect(getLastRequest().data.token).toBe('secret-token')
})

it('sends neither token nor enterprise with public operations', async () => {
  await publicFinishDetail({ id: 1 })
  expect(Object.keys(getLastRequest().data).sort()).toEqual(['channel', 'id', 'sign', 'timestamp'])
  await finishDetail()
  expect(getLastRequest().data).toHaveProperty('token')
})

it('rejects sources from a URL that would change the path of a request', async () => {
  await onSubmitFeedbackData('single', {})
  expect(getLastRequest().url).toBe(`${siteInfo.siteRoot}/new_feedback/add_single_without_login`)
  vi.mocked(send).mockClear()
  for (const source of ['', '../user/del?x=', 'a/b'])
    await expect(onSubmitFeedbackData(source)).rejects.toThrow()
  expect(send).not.toHaveBeenCalled()
})
