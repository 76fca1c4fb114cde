import { ref } from 'vue'
import { roleDetail } from '@/api/role'
import { trackLoading } from '@/state/pendingActions'
import type { UserRecord } from '@/types/user'

type RoleId = number | string | null | undefined

/** What a user may do while the form is open: as stored, as a newly chosen role allows or as ticked by hand. The last of these counts. */
export function useRights(stored: () => Partial<UserRecord> | undefined) {
  const changed = ref<string>()
  let chosen: RoleId
  /** The role whose rights are still to come. */
  let awaited: RoleId

  function set(text: string) {
    awaited = null
    changed.value = text
  }

  /** Rejects when the rights of the role could not be loaded; the next time they are asked for again. After a refusal the rights stay as they are. */
  async function settle() {
    const asked = awaited
    if (!asked)
      return
    const answer = await roleDetail({ id: asked }).catch((reason) => {
      if (reason?.success !== false)
        throw reason
    })
    if (asked === awaited)
      set(answer ? answer.data?.data_fun ?? '' : text())
  }

  /** Only another role brings other rights: the same one, confirmed once more, leaves what was ticked by hand. */
  function takeRole(id: RoleId) {
    if (!id || id === (chosen ?? stored()?.role_id))
      return
    chosen = awaited = id
    trackLoading(settle).catch(reason => console.log('Failed to load the permissions of the role', reason))
  }

  const text = () => changed.value ?? stored()?.data_fun ?? ''

  return { text, set, settle, takeRole }
}
