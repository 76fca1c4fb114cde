import { regionTree } from '@/api/common'
import type { Region } from '@/types/common'
import { read, write } from '@/utils/storage'
import { throttle } from '@/utils/util'

/** Provinces with their cities and districts; empty until they have arrived. */
export const regions = () => (read('regionTree') ?? []) as Region[]

/** Asks for the regions once for all fields that need them. After a failure, which the request has reported, the next field asks again. */
export const loadRegions = throttle(() => {
  if (!regions().length)
    regionTree().then(({ data }) => write('regionTree', data), () => {})
}, 500)
