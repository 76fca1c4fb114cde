import { expect, it, vi } from 'vitest'
import { nextTick, shallowReactive } from 'vue'
import { IsDeleteBack, IsEditBack } from '@/state/changes'
import { during } from '@/state/running'
import { useFreshRows } from './useFreshRows'

const [shows, hides]: (() => void)[][] = [[], []]
vi.mock('@dcloudio/uni-app', () => ({ onShow: (show: () => void) => shows.push(show), onHide: (hide: () => void) => hides.push(hide) }))

it('takes out deleted rows of its own kind, and renews the list once after changes', async () => {
  const rowsOf = () => shallowReactive([{ id: 24 }, { id: 25 }, { id: 26 }])
  const customers = { rows: rowsOf(), renew: vi.fn(async () => true) }
  const more = { rows: rowsOf(), renew: vi.fn(async () => true) }
  const recount = vi.fn()
  IsDeleteBack('customer', 26)
  useFreshRows('customer', customers, recount)
  useFreshRows('customer', more)
  const show = async () => {
    shows.forEach(show => show())
    await nextTick()
  }

  IsDeleteBack('device', 25)
  IsEditBack('device')
  await show()
  expect([customers.rows.length, customers.renew.mock.calls.length]).toEqual([3, 0])

  IsDeleteBack('customer', '25')
  IsEditBack('customer')
  IsEditBack('customer')
  await show()
  await show()
  for (const { rows, renew } of [customers, more]) {
    expect(rows.map(({ id }) => id)).toEqual([24, 26])
    expect(renew).toHaveBeenCalledTimes(1)
  }

  expect(recount).not.toHaveBeenCalled()
  IsDeleteBack('customer', 24)
  await show()
  await show()
  expect([recount.mock.calls.length, customers.renew.mock.calls.length]).toEqual([1, 1])

  // Somebody has left the form while it was sent, and waits for the result here.
  IsEditBack('customer')
  await nextTick()
  expect(customers.renew).toHaveBeenCalledTimes(2)
  // A list that gets no answer must not pass for something that was sent.
  await during({ run: 0, page: undefined, text: '', isSent: true }, async () => {
    IsEditBack('customer')
    await nextTick()
    expect(customers.renew).toHaveBeenCalledTimes(2)
  })
  await nextTick()
  expect(customers.renew).toHaveBeenCalledTimes(3)
  hides.forEach(hide => hide())
  IsEditBack('customer')
  await nextTick()
  expect(customers.renew).toHaveBeenCalledTimes(3)

  // The line may be gone, and an answer that is still on its way may hold what has been deleted since.
  customers.renew.mockResolvedValueOnce(false).mockReturnValueOnce(new Promise(() => {}))
  for (const calls of [4, 5, 6, 6]) {
    await show()
    expect(customers.renew).toHaveBeenCalledTimes(calls)
  }
})
