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
  const sortChoice = shallowRef<SortChoice>((key && read(key)) || [])

  return {
    sortChoice,
    sortCondition: computed(() => {
      const [selected] = sortChoice.value
      const option = options()?.find(({ id }) => id === selected?.id)
      return option && { sortOrder: selected.sort, sortField: option.sortField }
    }),
    setSortChoice(newChoice: SortChoice) {
      sortChoice.value = newChoice
      if (key && newChoice.length)
        write(key, newChoice)
      else if (key)
        remove(key)
    },
  }
}
