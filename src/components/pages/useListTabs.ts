import { onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { useAsyncData } from '@/behaviors/useAsyncData'
import type { Condition } from '@/components/filterPanel/types'
import { tabCondition } from './listCondition'
import type { ListProps } from './listTypes'
import { withCounts } from './tabs'
import type { ListTab } from './tabs'

type Tabbing = Pick<ListProps<any>, 'tabs' | 'tabType' | 'requestTabFun'>

/** Provides the tabs of a list with their counts, and the selected tab. */
export function useListTabs(props: Tabbing) {
  const chosen = ref<ListTab['key']>()
  watch(() => props.tabType, (key) => { chosen.value = key }, { immediate: true })

  const current = computed(() => props.tabs?.find(({ key }) => key === chosen.value) ?? props.tabs?.[0])
  let asked: Condition = {}
  const { data: counts, failed, load } = useAsyncData(async (condition: Condition) => (await props.requestTabFun!(tabCondition(condition))).data)
  // Retry when the page shows again, if the counts have failed to load.
  onShow(() => failed.value && load(asked))

  return {
    tabs: computed(() => withCounts(props.tabs ?? [], counts.value)),
    current,
    choose: (key: ListTab['key']) => { chosen.value = key },
    /** Reloads the counts. Default: with the parameters of the last request. */
    countTabs(condition = asked) {
      asked = condition
      return props.requestTabFun && load(condition)
    },
  }
}
