import { ref } from 'vue'
import { roleDetail } from '@/api/role'

/** What a user may do while the form is open: as stored, as the chosen role allows or as ticked by hand. The last of these counts. */
export function useRights(stored: () => string | undefined) {
  const changed = ref<string>()
  /** The role whose rights are still to come. */
  let role: number | string | null = null

  function set(text: string) {
    role = null
    changed.value = text
  }

  /** Rejects when the rights of the role could not be loaded; the next time they are asked for again. */
  async function settle() {
    const asked = role
    if (!asked)
      return
    const { data } = await roleDetail({ id: asked })
    if (asked === role)
      set(data.data_fun ?? '')
  }

  function takeRole(id: number | string | null) {
    role = id
    settle().catch(reason => console.log('未能加载角色权限', reason))
  }

  return { text: () => changed.value ?? stored() ?? '', set, settle, takeRole }
}
