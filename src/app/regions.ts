import { ref } from 'vue'
import { regionTree } from '@/api/common'
import type { Region } from '@/types/common'
import { read, write } from '@/utils/storage'

/** Provinces with their cities and districts; empty until they have arrived. */
export const regions = () => (read('regionTree') ?? []) as Region[]

export const isAskingRegions = ref(false)

/** Asks for the regions once for all fields that need them. After a failure, which the request has reported, the next field asks again. */
export async function loadRegions() {
  if (isAskingRegions.value || regions().length)
    return
  isAskingRegions.value = true
  await regionTree().then(({ data }) => write('regionTree', data), () => {})
  isAskingRegions.value = false
}
