import { onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { useAsyncData } from '@/behaviors/useAsyncData'
import type { Condition } from '@/components/filterPanel/types'
import { toTabCountCondition } from './listCondition'
import type { ListProps } from './listTypes'
import { withCounts } from './tabs'
import type { ListTab } from './tabs'

type TabProps = Pick<ListProps<any>, 'tabs' | 'tabType' | 'requestTabFun'>

/** Provides the tabs of a list with their counts, and the selected tab. */
export function useListTabs(props: TabProps) {
  const selectedKey = ref<ListTab['key']>()
  watch(() => props.tabType, (key) => { selectedKey.value = key }, { immediate: true })

  const currentTab = computed(() => props.tabs?.find(({ key }) => key === selectedKey.value) ?? props.tabs?.[0])
  let lastCondition: Condition = {}
  const { data: counts, failed, load } = useAsyncData(async (condition: Condition) =>
    (await props.requestTabFun!(toTabCountCondition(condition))).data)
  // If the counts have failed to load, retry when the page is shown again.
  onShow(() => failed.value && load(lastCondition))

  return {
    tabs: computed(() => withCounts(props.tabs ?? [], counts.value)),
    currentTab,
    selectTab: (key: ListTab['key']) => { selectedKey.value = key },
    /** Loads the counts of all tabs. `condition` is the list's request parameters. Default: those of the last call. */
    countTabs(condition = lastCondition) {
      lastCondition = condition
      return props.requestTabFun && load(condition)
    },
  }
}
