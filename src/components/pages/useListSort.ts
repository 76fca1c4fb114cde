import { computed, ref, shallowRef } from 'vue'
import { remove, write } from '@/utils/storage'
import type { ListProps, SortChoice } from './listTypes'

type Sorting = Pick<ListProps<any>, 'showSortBtn' | 'defSortList' | 'sortStorage' | 'tempData'>

/** The sort of a list, kept for the next visit. */
export function useListSort(props: Sorting) {
  const sortData = shallowRef<SortChoice>((props.showSortBtn && props.tempData) || [])
  const sortShow = ref(false)

  /** The options with the chosen one lit. */
  const sortList = computed(() => (props.defSortList ?? []).map((option) => {
    const chosen = sortData.value.find(({ id }) => id === option.id)
    return { ...option, top: chosen?.sort === 'ascend', down: chosen?.sort === 'descend' }
  }))

  function chooseSort(choice: SortChoice) {
    sortData.value = choice
    sortShow.value = false
    if (!props.sortStorage)
      return
    if (choice.length)
      write(props.sortStorage, choice)
    else
      remove(props.sortStorage)
  }

  return { sortData, sortShow, sortList, chooseSort }
}
