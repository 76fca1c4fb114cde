import { expect, it } from 'vitest'
import { write } from '@/host/storage'
import { RedirectedError } from '@/utils/request'
import { findSubmissionTime } from './submissionCheck'

it('returns the time of the latest record that the user has submitted since then, or "" if it can\'t be loaded', async () => {
  const own = { real_name: '王芳' }
  write('user', own as never)
  const since = '2026-03-01 10:00:00'
  const find = (...records: object[]) => findSubmissionTime(async () => ({ success: true, data: records }) as never, since)
  expect(await find({ user: own, created_at: since }, { user: { real_name: '罗永强' }, created_at: '2026-03-01 10:00:02' })).toBeUndefined()
  expect(await find({ user: own, created_at: '2026-03-01 10:07:12' }, { user: own, created_at: '2026-03-01 10:06:03' }))
    .toBe('2026-03-01 10:07:12')
  expect(await findSubmissionTime(() => Promise.reject(new Error('offline')), since)).toBe('')
  await expect(findSubmissionTime(() => Promise.reject(new RedirectedError()), since), 'the session has expired')
    .rejects
    .toThrow(RedirectedError)
})
