import { computed, shallowRef } from 'vue'
import { regionTree } from '@/api/common'
import type { Region } from '@/types/common'
import { Explained } from '@/utils/explained'
import { read, write } from '@/host/storage'

/** Provinces with their cities and districts; empty until they have arrived. */
export const regions = () => (read('regionTree') ?? []) as Region[]

const asking = shallowRef<Promise<unknown>>()
export const isAskingRegions = computed(() => Boolean(asking.value))

/** Asks for the regions once for all fields that need them, and resolves when the question has ended. After a failure, which the request has reported, the next field asks again. */
export async function loadRegions() {
  if (regions().length)
    return
  asking.value ??= regionTree()
    .then(({ data }) => write('regionTree', data), () => {})
    .finally(() => { asking.value = undefined })
  await asking.value
}

/** The regions for a place that means nothing without its own. */
export async function neededRegions() {
  await loadRegions()
  if (!regions().length)
    throw new Explained('获取位置失败，请稍后重试')
  return regions()
}
