import { beforeEach, expect, it, vi } from 'vitest'
import { globalData } from '@/state/session'
import { _post_form } from '@/utils/appRequest'
import { clearStorage, read, write } from '@/host/storage'
import type { UserRecord } from '@/types/user'
import { getNotReadMsgCount, getUserInfo, loadMyPage, refreshUser, updateOwnUser } from './account'

vi.mock('@/utils/appRequest', async original => ({ ...await original<object>(), _post_form: vi.fn() }))

/** Completes a request: successfully if a name is passed, otherwise with an error. */
function completeRequest(callIndex: number, real_name?: string) {
  const [, , success, , complete] = vi.mocked(_post_form).mock.calls[callIndex]
  if (real_name)
    success!({ data: { real_name } })
  complete!(undefined)
}

beforeEach(() => {
  vi.mocked(_post_form).mockReset()
  clearStorage()
  globalData.token = 'a'
})

it('shares a pending request, and sends a new one after the response', async () => {
  const results = [refreshUser(), refreshUser()]
  completeRequest(0)
  expect(await Promise.all(results)).toEqual([false, false])
  const repeated = refreshUser()
  completeRequest(1, '陈立峰')
  expect(await repeated).toBe(true)
  expect(read('user')).toMatchObject({ real_name: '陈立峰' })
})

it('ignores the response if another user has signed in in the meantime', async () => {
  const previousUser = refreshUser()
  globalData.token = 'b'
  const currentUser = refreshUser()
  completeRequest(1, '王芳')
  completeRequest(0, '陈立峰')
  expect(await Promise.all([previousUser, currentUser])).toEqual([false, true])
  expect(read('user')).toMatchObject({ real_name: '王芳' })
})

it('stores nothing about a user who has signed out in the meantime', async () => {
  const user = { id: 1, real_name: '陈立峰' } as UserRecord
  write('user', user)
  const statuses = loadMyPage()
  clearStorage()
  globalData.token = null
  vi.mocked(_post_form).mock.lastCall![2]!({ data: { user_info: user, work_status: [] } })
  expect(await statuses).toBeUndefined()
  updateOwnUser(user, { avatar: 'own.png' })
  expect(read('user')).toBeUndefined()
  write('user', { ...user, id: 2 })
  updateOwnUser(user, { avatar: 'own.png' })
  expect(read('user')).not.toHaveProperty('avatar')
})

it('keeps the user\'s own changes and the latest message count if older responses arrive late', async () => {
  const user = { id: 1, work_status_id: 1 } as UserRecord
  write('user', user)
  const requests = [loadMyPage(), getUserInfo(), getNotReadMsgCount(), getNotReadMsgCount()]
  const { calls } = vi.mocked(_post_form).mock
  const [respondToMyPage, respondToUserInfo, respondToFirstCount, respondToSecondCount] = calls.map(([, , success]) => success!)
  updateOwnUser(user, { work_status_id: 2 })
  respondToMyPage({ data: { user_info: user, work_status: [{ id: 2, name: '休息' }] } })
  respondToUserInfo({ data: user })
  respondToSecondCount({ data: { not_read_msg_count: 0 } })
  respondToFirstCount({ data: { not_read_msg_count: 5 } })
  expect((await Promise.all(requests))[0]).toEqual([{ id: 2, name: '休息' }])
  expect([read('user')?.work_status_id, globalData.not_read_msg_count]).toEqual([2, 0])
})
