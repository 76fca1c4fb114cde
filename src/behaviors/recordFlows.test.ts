import { beforeEach, expect, it, vi } from 'vitest'
import { send } from '@/host/http'
import { changes, checkDeleteBack, checkEditBack } from '@/state/changes'
import { close, dialogState, handleAction } from '@/state/dialog'
import { pendingActions } from '@/state/pendingActions'
import { request } from '@/utils/request'
import { addOrEditForPage, addOrEditForPageDifferentMsg, delForDetailPage, sendAndLeave } from './recordFlows'
import type { BaseRecord } from './recordFlows'
import { useRecord } from './useRecord'

vi.mock('@/host/http', () => ({ send: vi.fn() }))

const list = { route: 'List' }
let pages: object[]
let toasts: string[]
const navigateBack = vi.fn()
const redirectTo = vi.fn()
/** Successful responses may omit `success`. */
const savedResponse = { data: { id: 9 } }
const add = vi.fn()
const edit = vi.fn()
const flow = { kind: 'device', add, edit } as const

beforeEach(() => {
  pages = [list, { route: 'Detail' }, { route: 'Edit' }]
  toasts = []
  changes.splice(0)
  vi.stubGlobal('getCurrentPages', () => pages)
  Object.assign(uni, {
    navigateBack: navigateBack.mockReset(),
    redirectTo: redirectTo.mockReset(),
    showToast: ({ title, complete }: any) => complete(toasts.push(title)),
  })
  vi.spyOn(console, 'log').mockImplementation(() => {})
  for (const operation of [add, edit])
    operation.mockReset().mockResolvedValue(savedResponse)
})

it.each([
  [addOrEditForPage, {}, add, '新增成功'],
  [addOrEditForPage, { id: 0 }, add, '新增成功'],
  [addOrEditForPage, { id: '7' }, edit, '修改成功'],
  [addOrEditForPageDifferentMsg, { id: '' }, add, '提交成功'],
  [addOrEditForPageDifferentMsg, { id: 7 }, edit, '修改成功'],
])('saves, notifies lists of the same kind, and goes back one page (%#)', async (save, record: BaseRecord, operation, text) => {
  expect(await save(record, flow)).toBe(savedResponse)
  expect(operation).toHaveBeenCalledWith(record)
  expect(toasts).toEqual([text])
  expect(navigateBack).toHaveBeenCalledWith(expect.objectContaining({ delta: 1 }))
  expect([checkEditBack(changes, 'device'), checkEditBack(changes, 'customer')]).toEqual([true, false])
})

it('navigates as configured after saving, unless the user has left the page', async () => {
  await addOrEditForPage({}, { ...flow, detailUrl: '/device/Detail' })
  expect(redirectTo).toHaveBeenCalledWith({ url: '/device/Detail?id=9' })
  const then = vi.fn()
  await addOrEditForPage({}, { ...flow, then })
  expect(then).toHaveBeenCalledWith(savedResponse)
  expect(await addOrEditForPage({}, { ...flow, backCount: 0 })).toBe(savedResponse)
  const pending = addOrEditForPage({}, flow)
  pages.pop()
  expect(await pending).toBeUndefined()
  // The form is the page that was open at the tap, even if the record is only ready later.
  const prepared = addOrEditForPage(Promise.resolve({}), flow)
  pages.push({ route: 'Edit' })
  expect(await prepared).toBeUndefined()
  expect(navigateBack).not.toHaveBeenCalled()
})

it('stays on the form when saving fails', async () => {
  const rejection = { success: false, msg: '已停用' }
  const then = vi.fn()
  add.mockRejectedValue(rejection)
  expect(await addOrEditForPage({}, flow)).toBeUndefined()
  expect(await addOrEditForPage({}, { ...flow, then })).toBeUndefined()
  expect(then).not.toHaveBeenCalled()
  expect([navigateBack.mock.calls, toasts, checkEditBack(changes, 'device')]).toEqual([[], [], false])
})

it.each([
  ['a new record without a response', {}, 'wifi', undefined, [], /可能已经提交/, true],
  ['a new record without a network', {}, 'none', undefined, ['请求失败'], /^$/, false],
  ['a new record after an error of the backend', {}, 'wifi', 500, ['请求异常，错误代码：500'], /^$/, true],
  ['a new record after an error of a proxy', {}, 'wifi', 502, [], /可能已经提交/, true],
  ['a new record with JSON from a proxy', {}, 'wifi', 200, [], /可能已经提交/, true],
  ['a changed record without a response', { id: 7 }, 'wifi', undefined, ['请求失败'], /^$/, true],
])('handles %s: shows an error or a warning, and reloads lists if the record may have been stored', async (
  _,
  record,
  networkType,
  status,
  expectedToasts,
  alert,
  isChanged,
) => {
  // Lists of all kinds reload, because `request` doesn't know what the backend has stored.
  close()
  dialogState.content = ''
  vi.stubGlobal('navigator', { onLine: networkType !== 'none' })
  Object.assign(uni, { getNetworkType: ({ success }: any) => success({ networkType }) })
  vi.mocked(send)[status ? 'mockResolvedValue' : 'mockRejectedValue']({ status: status!, body: { code: 403 }, errMsg: 'request:fail' })
  const store = (params: object) => request('/customer_financier/income', params)
  expect(await addOrEditForPage(record, { kind: 'customer_financier', add: store, edit: store })).toBeUndefined()
  expect(toasts).toEqual(expectedToasts)
  expect(dialogState.content).toMatch(alert)
  expect(checkEditBack(changes, 'contract_quotation_bill')).toBe(isChanged)
  expect(pendingActions).toEqual([])
})

it('goes back after sending a change, unless the user has left the page', async () => {
  const options = { kind: 'device', successMessage: '提交成功' } as const
  await sendAndLeave(options, async () => { pages.pop() })
  expect([navigateBack.mock.calls.length, checkEditBack(changes, 'device'), toasts]).toEqual([0, true, ['提交成功']])
  expect(
    checkEditBack(changes, 'customer'),
    'if the user has left the page, the one that is now visible reloads, whatever kind of record it shows',
  ).toBe(true)
  await sendAndLeave(options, async () => {})
  expect(navigateBack).toHaveBeenCalledTimes(1)
})

it('deletes after confirmation and notifies lists', async () => {
  const remove = vi.fn().mockRejectedValueOnce({ success: false }).mockResolvedValue(savedResponse)
  const confirmDelete = (record: BaseRecord, options = {}) => {
    const deleted = delForDetailPage(record, { kind: 'device', remove, ...options })
    const { content } = dialogState
    handleAction('confirm')
    return deleted.then(isDeleted => [
      content,
      isDeleted,
      ...checkDeleteBack(changes, 'device'),
      ...navigateBack.mock.calls.map(([{ delta }]) => delta),
    ])
  }
  expect(await confirmDelete({ id: 7, name: '空压机' })).toEqual(['真的要删除 [空压机] 吗?', false])
  expect(await confirmDelete({ id: 7 }, { nameKey: '客户跟单' })).toEqual(['真的要删除 客户跟单 吗?', true, 7, 1])
})

it('loads a record with its extension field values, and ignores outdated responses', async () => {
  const fieldValueList: any[] = [{ field_name: 'e___1', the_value: '室内', the_key: '2' }]
  const loadData = vi.fn()
  const record = useRecord<BaseRecord>(async () => ({ data: await loadData() }))
  let finishFirstLoad = (_: BaseRecord) => {}
  loadData.mockReturnValueOnce(new Promise((resolve) => { finishFirstLoad = resolve }))
  const pending = record.load()
  loadData.mockResolvedValueOnce({ id: 7, fieldValueList })
  expect(await record.load()).toBe(record.data)
  finishFirstLoad({ id: 7, name: 'old' })
  expect([await pending, record.failed]).toEqual([record.data, false])
  loadData.mockRejectedValueOnce(new Error('offline'))
  expect([await record.load(), record.failed]).toEqual([undefined, true])
  expect(record.data).toEqual({ id: 7, fieldValueList, e___1: '室内' })
})
