import { beforeEach, expect, it, vi } from 'vitest'
import { dialogState, handleAction } from '@/state/dialog'
import { UserError } from '@/utils/userError'
import { RedirectedError } from '@/utils/request'
import { pendingActions } from '@/state/pendingActions'
import { confirmAndSend, loadOnce, sendOnce } from './sending'

vi.mock('@/host/system', () => ({ reportError: vi.fn() }))

const form = { route: 'Edit' }
const toasts: string[] = []
const open = (...pages: object[]) => vi.stubGlobal('getCurrentPages', () => pages)

beforeEach(() => {
  open(form)
  toasts.length = 0
  Object.assign(uni, { showToast: ({ title, complete }: any) => complete(toasts.push(title)) })
  vi.spyOn(console, 'log').mockImplementation(() => {})
})

it('ignores further calls on the same page until the first has finished', async () => {
  let respond = (_: string) => {}
  const send = vi.fn((_: number) => new Promise<string>((resolve) => { respond = resolve }))
  const submit = sendOnce(send, '接单中...')

  const first = submit(1)
  expect(pendingActions).toMatchObject([{ page: form, text: '接单中...' }])
  expect(await submit(2)).toBeUndefined()
  respond('saved')
  expect([await first, pendingActions.length]).toEqual(['saved', 0])

  submit(3)
  open(form, { route: 'another form' })
  submit(4)
  expect(send.mock.calls).toEqual([[1], [3], [4]])
})

it.each([
  [{ success: false, msg: '已停用' }, []],
  [new RedirectedError('001'), []],
  [new UserError('文件上传失败:500'), ['文件上传失败:500']],
  [new TypeError('Cannot read properties of undefined'), ['操作失败，请重试']],
])('allows another try after a failure, and shows errors that haven\'t been shown yet (%#)', async (reason, expected) => {
  const send = vi.fn().mockRejectedValueOnce(reason).mockResolvedValueOnce('saved')
  const submit = sendOnce(send)
  expect([await submit(), toasts]).toEqual([undefined, expected])
  expect(await submit()).toBe('saved')
})

it('runs `then` after loading, unless loading failed or the user has left the page', async () => {
  const next = vi.fn()
  const load = vi.fn(async (id: number) => ({ id }))
  const openRecord = loadOnce(load, next)
  expect(await openRecord(24)).toEqual({ id: 24 })
  const pending = openRecord(25)
  open({ route: 'List' })
  expect([await pending, next.mock.calls]).toEqual([undefined, [[{ id: 24 }]]])

  load.mockRejectedValue(new UserError('未找到产品'))
  await openRecord(26)
  const failed = openRecord(27)
  open(form)
  await failed
  expect(toasts).toEqual(['未找到产品'])
})

it('sends only after confirmation, then shows the success message', async () => {
  const send = vi.fn(async () => {})
  const canceled = confirmAndSend({ content: '删除?', successMessage: '删除成功' }, send)
  handleAction('cancel')
  expect([await canceled, send.mock.calls.length, toasts]).toEqual([false, 0, []])
  const confirmed = confirmAndSend({ content: '删除?', successMessage: '删除成功' }, send)
  handleAction('confirm')
  expect([await confirmed, toasts]).toEqual([true, ['删除成功']])
})

it('closes the dialog after a failure, unless `retry` is set', async () => {
  const send = vi.fn().mockRejectedValue({ success: false })
  const isDone = confirmAndSend({ successMessage: '删除成功' }, send)
  await handleAction('confirm')
  expect([await isDone, dialogState.show, toasts]).toEqual([false, false, []])

  const isDoneAfterRetry = confirmAndSend({ retry: true }, send)
  await handleAction('confirm')
  expect(dialogState).toMatchObject({ show: true, loading: false })
  send.mockResolvedValue(undefined)
  await handleAction('confirm')
  expect(await isDoneAfterRetry).toBe(true)
})
