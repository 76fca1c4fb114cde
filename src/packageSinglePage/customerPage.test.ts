import { expect, it, vi } from 'vitest'
import { closeAfterSending, readLink } from './customerPage'

it('ignores IDs in a link that are not numbers, and Chinese text after them', () => {
  const link = readLink({ enterpriseId: '1', ftype: '3。回复TD退订', userId: '1 OR 1=1', singleId: '../2', customerId: '', code: 'LZ-1' })
  expect(['enterpriseId', 'ftype', 'userId', 'singleId', 'customerId', 'missing'].map(link.getId))
    .toEqual([1, 3, undefined, undefined, undefined, undefined])
  expect([link.getText('code'), link.getText('missing')]).toEqual(['LZ-1', ''])
})

it('closes the form after sending it, but no other page', async () => {
  const [product, form] = [{}, {}]
  const setPages = (...pages: object[]) => vi.stubGlobal('getCurrentPages', () => pages)
  const leave = vi.fn()

  setPages(product, form)
  await closeAfterSending(Promise.resolve('response'), () => {}, leave)
  expect(leave.mock.calls).toEqual([['response']])
  // The customer navigates back while the message is visible.
  await closeAfterSending(Promise.resolve('response'), () => setPages(product), leave)
  expect(leave).toHaveBeenCalledTimes(1)
})
