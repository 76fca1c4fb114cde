import { beforeEach, describe, expect, it, vi } from 'vitest'
import { clearStorage, read, write } from '@/host/storage'
import { closeOrphanedConfirmation, dialog, DialogClosed, dialogState, handleAction } from './dialog'
import { alertGlobalError, showError, showFormError, toastGlobalError } from './messages'
import { $auth, dataPermission } from './permissions'
import { $watch, globalData, setGlobalData } from './session'
import { label } from './terms'
import { toast, toastService } from './toast'

beforeEach(() => {
  vi.useFakeTimers()
  clearStorage()
})

describe('dialog', () => {
  it('stays open until `beforeClose` resolves with true', async () => {
    const results = [false, true]
    const closed = dialog.confirm({ beforeClose: async () => results.shift()! })
    await handleAction('confirm')
    expect(dialogState).toMatchObject({ show: true, loading: false })
    await handleAction('confirm')
    expect(dialogState.show).toBe(false)
    await expect(closed).resolves.toBeUndefined()
  })

  it('runs `beforeClose` once if the user taps twice', async () => {
    const send = vi.fn(async () => true)
    const closed = dialog.confirm({ beforeClose: send })
    await Promise.all([handleAction('confirm'), handleAction('confirm')])
    await closed
    expect(send).toHaveBeenCalledTimes(1)
  })

  it('closes a confirmation together with its page, but keeps alerts open', async () => {
    const [list, form] = [{}, {}]
    vi.stubGlobal('getCurrentPages', () => [list, form])
    const confirmation = dialog.confirm({ content: '删除?' })
    closeOrphanedConfirmation()
    expect(dialogState.show).toBe(true)
    vi.stubGlobal('getCurrentPages', () => [list])
    closeOrphanedConfirmation()
    await expect(confirmation).rejects.toBeInstanceOf(DialogClosed)
    dialog.alert({ content: '网络请求出错' }).catch(() => {})
    closeOrphanedConfirmation()
    expect(dialogState.show).toBe(true)
  })

  it('rejects when it is canceled or replaced', async () => {
    const first = dialog.alert({ content: 'first' })
    const second = dialog.confirm({ content: 'second' })
    await expect(first).rejects.toBeInstanceOf(DialogClosed)
    expect(dialogState).toMatchObject({ show: true, content: 'second', showCancelButton: true })
    handleAction('cancel')
    await expect(second).rejects.toMatchObject({ action: 'cancel' })
  })
})

it('replaces the current toast and restarts the timer', () => {
  const closed: string[] = []
  toastService.loading({ message: 'first', onClose: () => closed.push('first') })
  vi.advanceTimersByTime(3000)
  toastService.loading({ message: 'second', delay: 1000, onClose: () => closed.push('second') })
  vi.advanceTimersByTime(1299)
  expect(toast.value?.message).toBe('second')
  vi.advanceTimersByTime(1)
  expect(toast.value).toBeUndefined()
  expect(closed).toEqual(['second'])
  toastService.loading({ delay: 0 })
  vi.advanceTimersByTime(100_000)
  expect(toast.value).toBeDefined()
})

it('replaces the toast of a global error with an alert, and shows no other toast until the alert closes', async () => {
  const platform = { showToast: vi.fn(({ complete }) => complete()), hideToast: vi.fn() }
  Object.assign(uni, platform)
  const onShown = vi.fn()
  toastGlobalError('请求异常，错误代码：500', onShown)
  alertGlobalError('网络请求出错')
  expect(platform.hideToast).toHaveBeenCalled()
  toastGlobalError('请求异常，错误代码：500', onShown)
  expect([platform.showToast.mock.calls.length, onShown.mock.calls.length]).toEqual([1, 2])
  await handleAction('confirm')
  await vi.advanceTimersByTimeAsync(0)
  toastGlobalError('请求异常，错误代码：500', onShown)
  expect(platform.showToast).toHaveBeenCalledTimes(2)
})

it('lets the user confirm a message that is too long for a toast, also after a confirmation', async () => {
  const showToast = vi.fn(({ complete }) => complete())
  Object.assign(uni, { showToast })
  const onShown = vi.fn()
  const reason = '该客户还有三份未完成的合同和两张未开的发票，请先处理这些单据，再停用客户'
  const send = async () => {
    showFormError(reason, onShown)
    return true
  }
  dialog.confirm({ content: '确定停用?', beforeClose: send }).catch(() => {})
  await handleAction('confirm')
  const laterMessage = `${reason}。`
  showFormError(laterMessage)
  expect(dialogState).toMatchObject({ show: true, content: reason, loading: false })
  expect([onShown.mock.calls.length, showToast.mock.calls[0][0].title]).toEqual([1, laterMessage])
  await handleAction('confirm')
  expect(dialogState.show).toBe(false)
})

it('shows a global error as a toast while another alert is open', async () => {
  const showToast = vi.fn(({ complete }) => complete())
  Object.assign(uni, { showToast })
  const goHome = vi.fn()
  showError('您修改了自己的权限,需要重定向到首页', goHome)
  alertGlobalError('您似乎断开了网络连接')
  expect(dialogState.content).toMatch('您修改了自己的权限')
  expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '您似乎断开了网络连接' }))
  await handleAction('confirm')
  await vi.advanceTimersByTimeAsync(0)
  expect(goHome).toHaveBeenCalledTimes(1)
})

it('checks permissions by path and exact scope', () => {
  write('role', { customer: { view: { data_permission: 2 } }, text: { view: { data_permission: '2' as unknown as number } } })
  const cases: [string, number, boolean][] = [
    ['customer', 0, true],
    ['customer.view', 0, true],
    ['customer.view', 2, true],
    ['customer.view', 3, false],
    ['text.view', 2, false],
    ['device.view.any', 0, false],
  ]
  for (const [path, scope, granted] of cases)
    expect($auth(path, scope), `${path} ${scope}`).toBe(granted)
  expect(dataPermission('text.view')).toBe(2)
})

it('uses the enterprise\'s own terms, or the defaults without them', () => {
  write('locale', { 'customer.name': '会员' })
  expect(label('customer.name&&类别')).toBe('会员类别')
  expect(label('inspection.name&&single.name')).toBe('维保产品')
  clearStorage()
  expect(label('customer.name')).toBe('客户')
})

it('notifies watchers of every assignment and stores no token', () => {
  const seen: unknown[] = []
  $watch('not_read_msg_count', (value, old) => seen.push([value, old]))
  globalData.token = 'secret'
  setGlobalData({ not_read_msg_count: 3 })
  setGlobalData({ not_read_msg_count: 3 })
  expect(seen).toEqual([[3, 0], [3, 3]])
  expect(read('store')).toMatchObject({ not_read_msg_count: 3 })
  expect(JSON.stringify(read('store'))).not.toContain('secret')
})

it('keeps unsent drafts when the storage is cleared', () => {
  write('temporaryStorage', [{ id: 1 }])
  write('token', 'x')
  clearStorage()
  expect(read('temporaryStorage')).toEqual([{ id: 1 }])
  expect(read('token')).toBeUndefined()
})
