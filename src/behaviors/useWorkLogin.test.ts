import { beforeEach, expect, it, vi } from 'vitest'
import { workChatLoginByWechatCode } from '@/api/workChat'
import { Enums } from '@/enums'
import { clearStorage, read, write } from '@/host/storage'
import { globalData } from '@/state/session'
import { useWorkLogin } from './useWorkLogin'

let load: (query: object) => void

vi.mock('@dcloudio/uni-app', () => ({ onLoad: (run: typeof load) => { load = run }, onUnload() {} }))
vi.mock('@/api/workChat', () => ({ workChatLoginByWechatCode: vi.fn() }))
vi.mock('@/app/account', () => ({ refreshSession() {} }))
vi.mock('@/app/timers', () => ({ startSessionTimers() {} }))

const response = { data: { id: 5, real_name: '陈立峰', wechat_token: 'new-token', enterprise_id: 7 } }
const reLaunch = vi.fn()
const setOpenPages = (...pages: object[]) => vi.stubGlobal('getCurrentPages', () => pages)

beforeEach(() => {
  Object.assign(uni, { reLaunch: reLaunch.mockReset() })
  vi.mocked(workChatLoginByWechatCode).mockReset().mockResolvedValue(response)
  vi.spyOn(console, 'log').mockImplementation(() => {})
  clearStorage()
  setOpenPages({ route: 'pages/WorkLogin' })
  vi.stubGlobal('wx', { qy: { login: ({ suiteId, success }: any) => success({ code: `code of ${suiteId}` }) } })
})

const noticeRoute = 'packageInformation/notice/Detail'

it.each([
  ['the home page by default', 'PRODUCE', {}, undefined, '/pages/Index'],
  ['the page in `toUrl`', 'PRODUCE', { toUrl: noticeRoute }, { id: 5 }, `/${noticeRoute}`],
  ['the page in `toUrl` with the ID and type of the previous page', 'WORK_ORDER', { toUrl: noticeRoute }, { id: 5, type: 2, token: 'x' }, `/${noticeRoute}?id=5&type=2`],
  ['the page in `toUrl` if the previous page has no options', 'WORK_ORDER', { toUrl: noticeRoute }, undefined, `/${noticeRoute}`],
  ['the home page if `toUrl` is not a page of the app', 'WORK_ORDER', { toUrl: '/evil.example' }, { id: 5 }, '/pages/Index'],
] as const)('signs in and opens %s', async (_, suiteKey, query, options, url) => {
  setOpenPages({ route: noticeRoute, options }, { route: 'pages/WorkLogin' })
  useWorkLogin(suiteKey, suiteKey === 'WORK_ORDER')
  load(query)
  await vi.waitFor(() => expect(reLaunch).toHaveBeenCalledWith(expect.objectContaining({ url })))
  const { v, id } = Enums.WORK_SUITE_ID[suiteKey]
  expect(workChatLoginByWechatCode).toHaveBeenCalledWith({ code: `code of ${id}`, suite_value: v })
  expect([read('suiteValue'), read('suiteId'), read('token')]).toEqual([v, id, 'new-token'])
})

it('allows another try after a failure, and removes the permissions of the previous user', async () => {
  write('user', { id: 4, real_name: '何静' })
  write('role', { customer: {} })
  vi.stubGlobal('wx', {
    qy: { login: vi.fn(wx.qy.login).mockImplementationOnce((options: any) => options.success({ errMsg: 'qy.login:ok' })) },
  })
  const { failed, authorLogin } = useWorkLogin('TEST')
  load({})
  await vi.waitFor(() => expect(failed.value).toBe(true))
  expect(workChatLoginByWechatCode).not.toHaveBeenCalled()
  vi.mocked(workChatLoginByWechatCode).mockRejectedValueOnce({ msg: '拒绝' })
  await authorLogin()
  expect(failed.value).toBe(true)
  expect(read('role')).toBeDefined()
  await authorLogin()
  expect(failed.value).toBe(false)
  expect(read('role')).toBeUndefined()
  expect(read('suiteValue')).toBe(5)
})

it('only signs in again after a tap if the backend has rejected the new token', async () => {
  const { failed, authorLogin } = useWorkLogin('TEST')
  await authorLogin()
  expect(globalData.token).toBe('new-token')
  globalData.token = null
  load({})
  expect(failed.value).toBe(true)
  expect(workChatLoginByWechatCode).toHaveBeenCalledOnce()
})
