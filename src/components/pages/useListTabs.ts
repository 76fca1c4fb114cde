import { computed, ref, shallowRef, watch } from 'vue'
import type { Condition } from '@/components/filterPanel/types'
import { tabCondition } from './listCondition'
import type { ListProps } from './listTypes'
import { withCounts } from './tabs'
import type { Counts, ListTab } from './tabs'

type Tabbing = Pick<ListProps<any>, 'tabs' | 'tabType' | 'requestTabFun'>

/** The tabs of a list with their counts, and the one that is chosen. */
export function useListTabs(props: Tabbing) {
  const chosen = ref<ListTab['key']>()
  watch(() => props.tabType, (key) => { chosen.value = key }, { immediate: true })

  const current = computed(() => props.tabs?.find(({ key }) => key === chosen.value) ?? props.tabs?.[0])
  const counts = shallowRef<Counts>()
  let asked = {}

  /** Of several questions the last one counts. */
  async function countTabs(condition: Condition) {
    if (!props.requestTabFun)
      return
    const own = asked = {}
    try {
      const { data } = await props.requestTabFun(tabCondition(condition))
      if (own === asked)
        counts.value = data
    }
    catch (reason) {
      console.log('未能加载标签数量', reason)
    }
  }

  return {
    tabs: computed(() => withCounts(props.tabs ?? [], counts.value)),
    current,
    choose: (key: ListTab['key']) => { chosen.value = key },
    countTabs,
  }
}
