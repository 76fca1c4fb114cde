import { produceSelect } from '@/api/dropdown'
import type { OptionLists } from '@/types/common'

/** Returns a function that loads one of the enterprise's lists as the options of a filter condition. */
export function createOptionsLoader(key: keyof OptionLists, toOption: (row: any) => object = row => row) {
  return async () => {
    const { data } = await produceSelect({ type_list: [key] })
    return { options: (data[key] as object[] ?? []).map(toOption) }
  }
}
