import { produceSelect } from '@/api/dropdown'
import type { OptionLists } from '@/types/common'

/** Loads one of the enterprise's lists as the options of a filter item. */
export function optionsOf(key: keyof OptionLists, toOption: (row: any) => object = row => row) {
  return async () => {
    const { data } = await produceSelect({ type_list: [key] })
    return { options: (data[key] as object[] ?? []).map(toOption) }
  }
}
