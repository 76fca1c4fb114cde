import { beforeEach, expect, it, vi } from 'vitest'
import { dialogState, handleAction } from '@/state/dialog'
import { Explained } from '@/utils/explained'
import { SentAway } from '@/utils/request'
import { running } from '@/state/running'
import { askAndSend, loadOnce, sendOnce } from './sending'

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

it('runs a step once until it has ended, on each page for itself', async () => {
  let answer = (_: string) => {}
  const send = vi.fn((_: number) => new Promise<string>((resolve) => { answer = resolve }))
  const submit = sendOnce(send, '接单中...')

  const first = submit(1)
  expect(running).toMatchObject([{ page: form, text: '接单中...' }])
  expect(await submit(2)).toBeUndefined()
  answer('saved')
  expect([await first, running.length]).toEqual(['saved', 0])

  submit(3)
  open(form, { route: 'another form' })
  submit(4)
  expect(send.mock.calls).toEqual([[1], [3], [4]])
})

it.each([
  [{ success: false, msg: '已停用' }, []],
  [new SentAway('001'), []],
  [new Explained('文件上传失败:500'), ['文件上传失败:500']],
  [new TypeError('Cannot read properties of undefined'), ['操作失败，请重试']],
])('lets go after a failure and says what nobody has said yet (%#)', async (reason, told) => {
  const send = vi.fn().mockRejectedValueOnce(reason).mockResolvedValueOnce('saved')
  const submit = sendOnce(send)
  expect([await submit(), toasts]).toEqual([undefined, told])
  expect(await submit()).toBe('saved')
})

it('goes on with what was loaded, unless the page was left or the answer failed', async () => {
  const next = vi.fn()
  const load = vi.fn(async (id: number) => ({ id }))
  const open24 = loadOnce(load, next)
  expect(await open24(24)).toEqual({ id: 24 })
  const late = open24(25)
  open({ route: 'List' })
  expect([await late, next.mock.calls]).toEqual([undefined, [[{ id: 24 }]]])

  load.mockRejectedValue(new Explained('未找到产品'))
  await open24(26)
  const failed = open24(27)
  open(form)
  await failed
  expect(toasts).toEqual(['未找到产品'])
})

it('sends what was confirmed, and says so', async () => {
  const send = vi.fn(async () => {})
  const cancelled = askAndSend({ content: '删除?', done: '删除成功' }, send)
  handleAction('cancel')
  expect([await cancelled, send.mock.calls.length, toasts]).toEqual([false, 0, []])
  const confirmed = askAndSend({ content: '删除?', done: '删除成功' }, send)
  handleAction('confirm')
  expect([await confirmed, toasts]).toEqual([true, ['删除成功']])
})

it('closes the dialog after a failure, unless another try is offered', async () => {
  const send = vi.fn().mockRejectedValue({ success: false })
  const asked = askAndSend({ done: '删除成功' }, send)
  await handleAction('confirm')
  expect([await asked, dialogState.show, toasts]).toEqual([false, false, []])

  const askedAgain = askAndSend({ retry: true }, send)
  await handleAction('confirm')
  expect(dialogState).toMatchObject({ show: true, loading: false })
  send.mockResolvedValue(undefined)
  await handleAction('confirm')
  expect(await askedAgain).toBe(true)
})
