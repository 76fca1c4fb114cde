import { computed, shallowRef } from 'vue'
import { read, remove, write } from '@/host/storage'

export interface SortOption {
  id: number
  name: string
  /** What the backend calls it. */
  sortField: string
}

/** Empty, or the one option by which a list is sorted. */
export type SortChoice = { id: number, sort: 'ascend' | 'descend' }[]

/** The sort of a list, kept under `key` for the next visit. */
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
