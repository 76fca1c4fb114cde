import { expect, it } from 'vitest'
import { signParams } from '@/utils/signParams'
import { send } from './http'

it('signs a rejected request again with the corrected time, but only once if the clocks of several servers differ', async () => {
  const timestamps: number[] = []
  Object.assign(uni, {
    request({ data, success }: any) {
      const lead = timestamps.push(data.timestamp) % 2 ? 90_000 : 0
      success({ statusCode: 200, data: { success: false }, header: { date: new Date(Date.now() + lead).toUTCString() } })
    },
  })
  expect(await send({ url: '/notice/add', data: signParams({}, {}) })).toMatchObject({ body: { success: false } })
  expect(timestamps).toEqual([expect.any(Number), expect.closeTo(timestamps[0] + 90, -1)])
})
