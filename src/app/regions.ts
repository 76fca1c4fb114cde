import { computed, shallowRef } from 'vue'
import { regionTree, regionTreeInBackground } from '@/api/common'
import type { Region } from '@/types/common'
import { UserError } from '@/utils/userError'
import { read, write } from '@/host/storage'

/** Returns the provinces with their cities and districts. Empty until they have loaded. */
export const getRegions = () => (read('regionTree') ?? []) as Region[]

const pendingLoad = shallowRef<Promise<unknown>>()
export const isLoadingRegions = computed(() => Boolean(pendingLoad.value))
/** Whether the regions have loaded since the app was started. Until then, the stored ones may lack new districts. */
let isUpToDate = false

/**
 * Loads the regions. Fields that need them at the same time share one request. If it fails, the function still resolves,
 * and the next call tries again. The user only sees the error if there are no stored regions.
 */
export async function loadRegions() {
  const hasRegions = getRegions().length > 0
  if (hasRegions && isUpToDate)
    return
  pendingLoad.value ??= (hasRegions ? regionTreeInBackground() : regionTree())
    .then((response) => {
      if (!response?.data?.length)
        return
      isUpToDate = true
      write('regionTree', response.data)
    }, () => {})
    .finally(() => { pendingLoad.value = undefined })
  await pendingLoad.value
}

/** Returns the regions. Rejects if they can't be loaded. */
export async function requireRegions() {
  await loadRegions()
  if (!getRegions().length)
    throw new UserError('获取位置失败，请稍后重试')
  return getRegions()
}
