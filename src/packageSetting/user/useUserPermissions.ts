import { ref } from 'vue'
import { roleDetail } from '@/api/role'
import { trackLoading } from '@/state/pendingActions'
import type { UserRecord } from '@/types/user'

type RoleId = number | string | null | undefined

/**
 * Provides the permissions in the form of a user. Initially they are the stored ones. Selecting another role or ticking
 * permissions by hand replaces them.
 */
export function useUserPermissions(stored: () => Partial<UserRecord> | undefined) {
  const newText = ref<string>()
  let selectedRole: RoleId
  /** Selected role whose permissions haven't loaded yet. */
  let pendingRole: RoleId

  function setText(text: string) {
    pendingRole = null
    newText.value = text
  }

  /**
   * Waits for the permissions of the selected role. Rejects if they can't be loaded; the next call tries again. If the
   * backend rejects the request, the permissions stay unchanged.
   */
  async function waitForRole() {
    const roleId = pendingRole
    if (!roleId)
      return
    const response = await roleDetail({ id: roleId }).catch((reason) => {
      if (reason?.success !== false)
        throw reason
    })
    if (roleId === pendingRole)
      setText(response ? response.data?.data_fun ?? '' : getText())
  }

  /**
   * Call it when the user has confirmed the role picker. Confirming the current role again doesn't replace permissions
   * that were ticked by hand.
   */
  function selectRole(id: RoleId) {
    if (!id || id === (selectedRole ?? stored()?.role_id))
      return
    selectedRole = pendingRole = id
    trackLoading(waitForRole).catch(reason => console.log('Failed to load the permissions of the role', reason))
  }

  const getText = () => newText.value ?? stored()?.data_fun ?? ''

  return { getText, setText, waitForRole, selectRole }
}
