import { beforeEach, expect, it, vi } from 'vitest'
import { globalData } from '@/state/session'
import { _post_form } from '@/utils/request'
import { clearStorage, read } from '@/utils/storage'
import { refreshUser } from './account'

vi.mock('@/utils/request', async original => ({ ...await original<object>(), _post_form: vi.fn() }))

/** Ends the question asked at `place`: with the user of that name, or without a good answer. */
function answer(place: number, real_name?: string) {
  const [, , success, , complete] = vi.mocked(_post_form).mock.calls[place]
  if (real_name)
    success!({ data: { real_name } })
  complete!(undefined)
}

beforeEach(() => {
  vi.mocked(_post_form).mockReset()
  clearStorage()
  globalData.token = 'a'
})

it('asks once for all who want the same at the same moment, and anew afterwards', async () => {
  const answers = [refreshUser(), refreshUser()]
  answer(0)
  expect(await Promise.all(answers)).toEqual([false, false])
  const again = refreshUser()
  answer(1, '陈立峰')
  expect(await again).toBe(true)
  expect(read('user')).toMatchObject({ real_name: '陈立峰' })
})

it('drops what was asked for somebody who is no longer signed in', async () => {
  const former = refreshUser()
  globalData.token = 'b'
  const current = refreshUser()
  answer(1, '王芳')
  answer(0, '陈立峰')
  expect(await Promise.all([former, current])).toEqual([false, true])
  expect(read('user')).toMatchObject({ real_name: '王芳' })
})
