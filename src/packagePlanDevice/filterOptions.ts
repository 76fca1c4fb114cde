import { produceSelect } from '@/api/dropdown'
import type { OptionLists } from '@/types/common'

/** Returns the `load` function of a filter item. It loads one of the enterprise's lists as options. */
export function createOptionsLoader(key: keyof OptionLists, toOption: (row: any) => object = row => row) {
  return async () => {
    const { data } = await produceSelect({ type_list: [key] })
    return { options: (data[key] as object[] ?? []).map(toOption) }
  }
}
