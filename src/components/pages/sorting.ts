import { computed, shallowRef } from 'vue'
import { read, remove, write } from '@/host/storage'

export interface SortOption {
  id: number
  name: string
  /** Name of the field in requests. */
  sortField: string
}

/** The selected sort option, or an empty array. */
export type SortChoice = { id: number, sort: 'ascend' | 'descend' }[]

/** Provides the sort order of a list. With `key`, it is stored for the next visit. */
export function useSorting(options: () => SortOption[] | undefined, key?: string) {
  const choice = shallowRef<SortChoice>((key && read(key)) || [])

  return {
    choice,
    conditions: computed(() => {
      const [chosen] = choice.value
      const option = options()?.find(({ id }) => id === chosen?.id)
      return option && { sortOrder: chosen.sort, sortField: option.sortField }
    }),
    choose(chosen: SortChoice) {
      choice.value = chosen
      if (key && chosen.length)
        write(key, chosen)
      else if (key)
        remove(key)
    },
  }
}
