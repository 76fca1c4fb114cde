import { expect, it, vi } from 'vitest'
import { nextTick, shallowReactive } from 'vue'
import { IsDeleteBack, IsEditBack } from '@/state/changes'
import { trackAction } from '@/state/pendingActions'
import { useListSync } from './useListSync'

const [showHandlers, hideHandlers]: (() => void)[][] = [[], []]
vi.mock('@dcloudio/uni-app', () => ({
  onShow: (show: () => void) => showHandlers.push(show),
  onHide: (hide: () => void) => hideHandlers.push(hide),
}))

it('removes deleted records from lists of their kind, and reloads the lists once after other changes', async () => {
  const createRows = () => shallowReactive([{ id: 24 }, { id: 25 }, { id: 26 }])
  const customerList = { rows: createRows(), refetch: vi.fn(async () => true) }
  const otherCustomerList = { rows: createRows(), refetch: vi.fn(async () => true) }
  const recount = vi.fn()
  IsDeleteBack('customer', 26)
  useListSync('customer', customerList, recount)
  useListSync('customer', otherCustomerList)
  const show = async () => {
    showHandlers.forEach(run => run())
    await nextTick()
  }

  IsDeleteBack('device', 25)
  IsEditBack('device')
  await show()
  expect([customerList.rows.length, customerList.refetch.mock.calls.length]).toEqual([3, 0])

  IsDeleteBack('customer', '25')
  IsEditBack('customer')
  IsEditBack('customer')
  await show()
  await show()
  for (const { rows, refetch } of [customerList, otherCustomerList]) {
    expect(rows.map(({ id }) => id)).toEqual([24, 26])
    expect(refetch).toHaveBeenCalledTimes(1)
  }

  expect(recount).not.toHaveBeenCalled()
  IsDeleteBack('customer', 24)
  await show()
  await show()
  expect([recount.mock.calls.length, customerList.refetch.mock.calls.length]).toEqual([1, 1])

  // The user has left the form while it was sending and waits for the result on this page.
  IsEditBack('customer')
  await nextTick()
  expect(customerList.refetch).toHaveBeenCalledTimes(2)
  // The list must not reload while something is being sent, otherwise its request would be treated as part of the
  // submission.
  await trackAction({ key: 0, page: undefined, text: '', isSent: true }, async () => {
    IsEditBack('customer')
    await nextTick()
    expect(customerList.refetch).toHaveBeenCalledTimes(2)
  })
  await nextTick()
  expect(customerList.refetch).toHaveBeenCalledTimes(3)
  hideHandlers.forEach(run => run())
  IsEditBack('customer')
  await nextTick()
  expect(customerList.refetch).toHaveBeenCalledTimes(3)

  // If a reload has failed, the list reloads when the page is shown again. It also does if the reload is still pending,
  // because its response may contain rows that have been deleted in the meantime.
  customerList.refetch.mockResolvedValueOnce(false).mockReturnValueOnce(new Promise(() => {}))
  for (const calls of [4, 5, 6, 6]) {
    await show()
    expect(customerList.refetch).toHaveBeenCalledTimes(calls)
  }
})
