import { ref } from 'vue'
import { roleDetail } from '@/api/role'
import { trackLoading } from '@/state/pendingActions'
import type { UserRecord } from '@/types/user'

type RoleId = number | string | null | undefined

/**
 * Provides the permissions for the form to edit a user: initially the stored ones, then those of a newly selected role,
 * or those that were ticked by hand. They are a string in the format of `data_fun`.
 */
export function useUserPermissions(stored: () => Partial<UserRecord> | undefined) {
  const newDataFun = ref<string>()
  let selectedRole: RoleId
  /** Selected role whose permissions haven't loaded yet. */
  let pendingRole: RoleId

  function setDataFun(dataFun: string) {
    pendingRole = null
    newDataFun.value = dataFun
  }

  /**
   * Loads the permissions of the newly selected role. Does nothing if they have already loaded. Rejects after a network
   * error, and the next call tries again. If the backend rejects the request, the permissions stay unchanged.
   */
  async function loadRolePermissions() {
    const roleId = pendingRole
    if (!roleId)
      return
    const response = await roleDetail({ id: roleId }).catch((reason) => {
      if (reason?.success !== false)
        throw reason
    })
    if (roleId === pendingRole)
      setDataFun(response ? response.data?.data_fun ?? '' : getDataFun())
  }

  /**
   * Call it when the user has confirmed the role picker. Does nothing if the role is the same, so that permissions that
   * were ticked by hand are kept.
   */
  function selectRole(id: RoleId) {
    if (!id || id === (selectedRole ?? stored()?.role_id))
      return
    selectedRole = pendingRole = id
    trackLoading(loadRolePermissions).catch(reason => console.log('Failed to load the permissions of the role', reason))
  }

  const getDataFun = () => newDataFun.value ?? stored()?.data_fun ?? ''

  return { getDataFun, setDataFun, loadRolePermissions, selectRole }
}
