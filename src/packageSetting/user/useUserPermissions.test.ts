import { expect, it, vi } from 'vitest'
import { roleDetail } from '@/api/role'
import { useUserPermissions } from './useUserPermissions'

vi.mock('@/api/role', () => ({ roleDetail: vi.fn(async ({ id }) => ({ data: { data_fun: `of role ${id}` } })) }))

it('loads the permissions of a newly selected role, but not if the current role is selected again', async () => {
  const rights = useUserPermissions(() => ({ role_id: 3, data_fun: 'stored' }))
  const confirm = async (role: number | null) => {
    rights.takeRole(role)
    await rights.settle()
    return rights.text()
  }
  expect([await confirm(3), await confirm(4), await confirm(null)]).toEqual(['stored', 'of role 4', 'of role 4'])
  rights.set('by hand')
  expect([await confirm(4), await confirm(3)]).toEqual(['by hand', 'of role 3'])
})

it('tries again after a network error, and keeps the current permissions if the backend rejects the request', async () => {
  const rights = useUserPermissions(() => ({ role_id: 3, data_fun: 'stored' }))
  vi.mocked(roleDetail).mockRejectedValueOnce('offline').mockRejectedValueOnce('offline').mockRejectedValueOnce({ success: false, msg: '角色已删除' })
  rights.takeRole(4)
  await expect(rights.settle()).rejects.toBe('offline')
  await rights.settle()
  await rights.settle()
  expect([rights.text(), vi.mocked(roleDetail).mock.lastCall]).toEqual(['stored', [{ id: 4 }]])
})
