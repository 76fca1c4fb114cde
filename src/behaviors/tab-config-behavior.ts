import { computed, shallowRef } from 'vue'
import { detail, save } from '@/api/tabConfig'
import { read, write } from '@/host/storage'
import { trackLoading } from '@/state/pendingActions'
import { parseNestedJson } from '@/utils/json'

export interface TabKey {
  key: string
  name: string
  /** The user can't hide this tab. */
  disable?: boolean
  /** The tab shows no count. */
  isUncounted?: boolean
  /** Prefix of the record's `_count` key for this tab. Default: `key`. */
  tabKey?: string
}

interface SavedTab {
  key: string
  selected: boolean
}

/** Resolves when the user's latest selection has been saved, or couldn't be saved. */
let saving: Promise<unknown> = Promise.resolve()

/**
 * Provides the visible tabs of a page, as configured by the user. Tabs that are missing in the saved configuration
 * are visible. `model` returns the record with the counts.
 */
export function useTabConfig(tabsModule: () => string, tabsKeys: () => TabKey[], model: () => object | undefined) {
  const storageKey = () => `${tabsModule()}_tabs`
  /** Starts with the last selection. Otherwise hidden tabs would appear for a moment, and then move the others. */
  const selection = computed({
    get: () => read<SavedTab[]>(storageKey()) ?? [],
    set: selection => write(storageKey(), selection),
  })
  /**
   * Whether the saved configuration has loaded. Don't let the user select tabs until then, because saving them would
   * overwrite the configuration.
   */
  const isLoaded = shallowRef(false)

  const isShown = ({ key }: TabKey) => selection.value.find(tab => tab.key === key)?.selected ?? true

  const tabsKeyList = computed(() => tabsKeys().filter(isShown).map(({ key, name, tabKey = key, isUncounted }) => {
    const counts = model() as Record<string, number | null> | undefined
    return { key, title: name, count: isUncounted ? undefined : counts?.[`${tabKey}_count`] || 0 }
  }))

  async function loadShowTab() {
    const previousSelection = selection.value
    await saving
    try {
      const { data } = await detail({ module_name: tabsModule() })
      // Ignore the response if the user has changed the tabs in the meantime.
      if (selection.value === previousSelection)
        selection.value = parseNestedJson<SavedTab[]>(data?.[0]?.json_data) ?? []
      isLoaded.value = true
    }
    catch (reason) {
      console.log('Failed to load the tab configuration', reason)
    }
  }

  async function detailTabChange(keys: (string | number)[]) {
    selection.value = tabsKeys().map(({ key }) => ({ key, selected: keys.includes(key) }))
    const params = { module_name: tabsModule(), json_data: JSON.stringify(selection.value) }
    // Wait for the previous request, otherwise the older selection could be stored last. Not `trackSending`, because that
    // would block the page while the tabs are saved.
    saving = saving.then(() => trackLoading(() => save(params)))
      .catch(reason => console.log('Failed to save the tab configuration', reason))
    await saving
  }

  return { tabsKeyList, selectTab: computed(() => tabsKeyList.value.map(({ key }) => key)), isLoaded, loadShowTab, detailTabChange }
}
