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

it('converts IDs that are sent as strings, but not those of QR codes', async () => {
  const data = { id: '7', team_id: '0', qr_id: '1000', code: '12', tag_ids: ['3', '4'], handlers: [{ user_id: '5' }, null] }
  Object.assign(uni, { request: ({ success }: any) => success({ statusCode: 200, data: { success: true, data } }) })
  expect(await send({ url: '/device/detail' })).toMatchObject({
    body: { data: { id: 7, team_id: 0, qr_id: '1000', code: '12', tag_ids: [3, 4], handlers: [{ user_id: 5 }, ''] } },
  })
})
