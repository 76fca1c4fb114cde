import { computed, shallowRef } from 'vue'
import { regionTree } from '@/api/common'
import type { Region } from '@/types/common'
import { UserError } from '@/utils/userError'
import { read, write } from '@/host/storage'

/** Returns the provinces with their cities and districts. Empty until they have loaded. */
export const getRegions = () => (read('regionTree') ?? []) as Region[]

const pendingLoad = shallowRef<Promise<unknown>>()
export const isLoadingRegions = computed(() => Boolean(pendingLoad.value))

/**
 * Loads the regions. Fields that need them at the same time share one request. If it fails, the user sees the error,
 * the function still resolves, and the next call tries again.
 */
export async function loadRegions() {
  if (getRegions().length)
    return
  pendingLoad.value ??= regionTree()
    .then(({ data }) => write('regionTree', data), () => {})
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
