import { expect, it, vi } from 'vitest'
import { closeWith, readLink } from './comeAndGo'

it('takes only numbers for ids from a link', () => {
  const link = readLink({ enterpriseId: '1', userId: '1 OR 1=1', singleId: '../2', customerId: '', code: 'LZ-1' })
  expect(['enterpriseId', 'userId', 'singleId', 'customerId', 'missing'].map(link.id)).toEqual([1, undefined, undefined, undefined, undefined])
  expect([link.text('code'), link.text('missing')]).toEqual(['LZ-1', ''])
})

it('leaves the form that was sent, and no other page', async () => {
  const [product, form] = [{}, {}]
  const open = (...pages: object[]) => vi.stubGlobal('getCurrentPages', () => pages)
  const leave = vi.fn()

  open(product, form)
  await closeWith(Promise.resolve('kept'), () => {}, leave)
  expect(leave.mock.calls).toEqual([['kept']])
  // The customer goes back while the message is up.
  await closeWith(Promise.resolve('kept'), () => open(product), leave)
  expect(leave).toHaveBeenCalledTimes(1)
})
