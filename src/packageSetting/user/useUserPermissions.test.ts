import { expect, it, vi } from 'vitest'
import { roleDetail } from '@/api/role'
import { useUserPermissions } from './useUserPermissions'

vi.mock('@/api/role', () => ({ roleDetail: vi.fn(async ({ id }) => ({ data: { data_fun: `of role ${id}` } })) }))

it('loads the permissions of a newly selected role, but not if the current role is selected again', async () => {
  const permissions = useUserPermissions(() => ({ role_id: 3, data_fun: 'stored' }))
  const selectRole = async (role: number | null) => {
    permissions.selectRole(role)
    await permissions.loadRolePermissions()
    return permissions.getDataFun()
  }
  expect([await selectRole(3), await selectRole(4), await selectRole(null)]).toEqual(['stored', 'of role 4', 'of role 4'])
  permissions.setDataFun('by hand')
  expect([await selectRole(4), await selectRole(3)]).toEqual(['by hand', 'of role 3'])
})

it('tries again after a network error, and keeps the current permissions if the backend rejects the request', async () => {
  const permissions = useUserPermissions(() => ({ role_id: 3, data_fun: 'stored' }))
  vi.mocked(roleDetail)
    .mockRejectedValueOnce('offline')
    .mockRejectedValueOnce('offline')
    .mockRejectedValueOnce({ success: false, msg: '角色已删除' })
  permissions.selectRole(4)
  await expect(permissions.loadRolePermissions()).rejects.toBe('offline')
  await permissions.loadRolePermissions()
  // Sends no further request, because the backend has rejected the last one.
  await permissions.loadRolePermissions()
  expect([permissions.getDataFun(), vi.mocked(roleDetail).mock.lastCall]).toEqual(['stored', [{ id: 4 }]])
})
