import { expect, it } from 'vitest'
import { startWeChat, waitUntil } from './wechat'
import { touch } from './simulate'

it('ignores the second tap of a double tap if something else has appeared there, but no fast taps on the same button', async () => {
  const phone = await startWeChat()
  phone.signIn()
  const [order] = phone.backend.store.device_order.filter(({ goods_record }) => goods_record.length === 2)
  phone.open(`/packagePlanDevice/deviceOrder/Finish?id=${order.id}`)
  const parts = () => [...phone.top.dom.querySelectorAll('[class*=part-line]')]
  await waitUntil(() => expect(parts()).toHaveLength(2))
  const plus = [...parts()[1].querySelectorAll('*')].find(({ textContent }) => textContent?.trim() === '+')!
  const total = () => Number(/总计:([\d.]+)/.exec(phone.text)![1])
  const [before, price] = [total(), order.goods_record[1].sale_price]
  for (let i = 0; i < 3; i++) {
    touch(plus, 50)
    await new Promise(resolve => setTimeout(resolve, 80))
  }
  expect(total()).toBe(before + 3 * price)

  touch(parts()[0].firstElementChild!, 500)
  await waitUntil(() => expect(parts()).toHaveLength(1))
  touch(parts()[0].firstElementChild!, 500)
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(parts()).toHaveLength(1)
})
