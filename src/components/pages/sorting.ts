import { computed, shallowRef } from 'vue'
import { read, remove, write } from '@/host/storage'

export interface SortOption {
  id: number
  name: string
  /** Name of the field in requests. */
  sortField: string
}

/** Array with the selected sort option, or an empty array. */
export type SortChoice = { id: number, sort: 'ascend' | 'descend' }[]

/**
 * Provides the sort order of a list. If `storageKey` is set, the user's choice is stored and restored on the next
 * visit.
 */
export function useSorting(options: () => SortOption[] | undefined, storageKey?: string) {
  const sortChoice = shallowRef<SortChoice>((storageKey && read(storageKey)) || [])

  return {
    sortChoice,
    sortCondition: computed(() => {
      const [selected] = sortChoice.value
      const option = options()?.find(({ id }) => id === selected?.id)
      return option && { sortOrder: selected.sort, sortField: option.sortField }
    }),
    setSortChoice(newChoice: SortChoice) {
      sortChoice.value = newChoice
      if (storageKey && newChoice.length)
        write(storageKey, newChoice)
      else if (storageKey)
        remove(storageKey)
    },
  }
}
