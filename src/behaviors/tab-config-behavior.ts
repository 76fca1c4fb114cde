import { computed, shallowRef } from 'vue'
import { detail, save } from '@/api/tabConfig'
import { tappedFor } from '@/state/running'
import { parseTwice } from '@/utils/json'

/** A tab that a page can show. */
export interface TabKey {
  key: string
  name: string
  /** It cannot be hidden. */
  disable?: boolean
  /** It never has a count. */
  isUncounted?: boolean
  /** The key under which its records are counted, where that is not its own. */
  tabKey?: string
}

interface SavedTab {
  key: string
  selected: boolean
}

/**
 * Which of its tabs a page shows: those that the user has chosen, and those of which the last choice did not know.
 * `model` is the record on the page, which counts what is on them.
 */
export function useTabConfig(tabsModule: () => string, tabsKeys: () => TabKey[], model: () => object | undefined) {
  const moduleTab = shallowRef<SavedTab[]>([])
  /** Before the saved choice is here, a new one would take its place unseen. */
  const isLoaded = shallowRef(false)

  const isShown = ({ key }: TabKey) => moduleTab.value.find(tab => tab.key === key)?.selected ?? true

  const tabsKeyList = computed(() => tabsKeys().filter(isShown).map(({ key, name, tabKey = key, isUncounted }) => {
    const counts = model() as Record<string, number | null> | undefined
    return { key, title: name, count: isUncounted ? undefined : counts?.[`${tabKey}_count`] || 0 }
  }))

  async function loadShowTab() {
    const before = moduleTab.value
    try {
      const { data } = await detail({ module_name: tabsModule() })
      // What was chosen meanwhile is newer.
      if (moduleTab.value === before)
        moduleTab.value = parseTwice<SavedTab[]>(data?.[0]?.json_data) ?? []
      isLoaded.value = true
    }
    catch (reason) {
      console.log('未能加载标签配置', reason)
    }
  }

  async function detailTabChange(keys: (string | number)[]) {
    moduleTab.value = tabsKeys().map(({ key }) => ({ key, selected: keys.includes(key) }))
    try {
      await tappedFor(() => save({ module_name: tabsModule(), json_data: JSON.stringify(moduleTab.value) }))
    }
    catch (reason) {
      console.log('未能保存标签配置', reason)
    }
  }

  return { tabsKeyList, selectTab: computed(() => tabsKeyList.value.map(({ key }) => key)), isLoaded, loadShowTab, detailTabChange }
}
