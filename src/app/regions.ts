import { computed, shallowRef } from 'vue'
import { regionTree } from '@/api/common'
import type { Region } from '@/types/common'
import { Explained } from '@/utils/explained'
import { read, write } from '@/host/storage'

/** Returns the provinces with their cities and districts. Empty until they have loaded. */
export const regions = () => (read('regionTree') ?? []) as Region[]

const asking = shallowRef<Promise<unknown>>()
export const isAskingRegions = computed(() => Boolean(asking.value))

/**
 * Loads the regions. Fields that need them at the same time share one request. Also resolves if it fails, after an
 * error was shown. The next call then tries again.
 */
export async function loadRegions() {
  if (regions().length)
    return
  asking.value ??= regionTree()
    .then(({ data }) => write('regionTree', data), () => {})
    .finally(() => { asking.value = undefined })
  await asking.value
}

/** Returns the regions. Rejects if they can't be loaded. */
export async function neededRegions() {
  await loadRegions()
  if (!regions().length)
    throw new Explained('获取位置失败，请稍后重试')
  return regions()
}
