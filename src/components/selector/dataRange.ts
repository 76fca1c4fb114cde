import { computed, ref } from 'vue'
import { Enums } from '@/enums'
import { read, write } from '@/host/storage'

const { PRODUCE, OUTSOURCING, PURCHASE } = Enums.SOURCE

/** Options to filter goods by their source. */
export const dataRangeArr = [
  { text: '全部', value: '' },
  ...[PRODUCE, OUTSOURCING, PURCHASE].map(({ v, name }) => ({ text: name, value: v })),
]

/** Code from `SOURCE`, or "" for all goods. */
type GoodsSource = number | string

const isGoodsSource = (value: unknown) => dataRangeArr.some(option => option.value === value)

const getWrappedSource = (value: unknown) => (value as { dataRange?: unknown } | null | undefined)?.dataRange

/**
 * Returns the goods source that the user last selected in this context. `context` is the opener's `pageType`, which is
 * also the storage key.
 *
 * With `isWrapped`, the source is stored as `{ dataRange }`, so that only selectors that also set `isWrapped` use it.
 * Others may have no menu to change it.
 */
export function getStoredGoodsSource(context = '', isWrapped = false): GoodsSource {
  const storedValue = context && read(context)
  const stored = isWrapped ? getWrappedSource(storedValue) : storedValue
  return stored && isGoodsSource(stored) ? stored as GoodsSource : ''
}

/** Provides the goods source that the user selects above the list, and stores it for the next visit. */
export function useDataRange(isWrapped = false) {
  const context = ref('')
  const selected = ref<GoodsSource>('')
  return {
    range: computed(() => selected.value),
    restoreRange(pageType = '') {
      context.value = pageType
      selected.value = getStoredGoodsSource(pageType, isWrapped)
    },
    selectRange(value: GoodsSource) {
      selected.value = value
      const storedValue = context.value && read(context.value)
      // Don't overwrite other data that is stored under the same key.
      if (context.value && (storedValue === undefined || isGoodsSource(storedValue) || isGoodsSource(getWrappedSource(storedValue))))
        write(context.value, isWrapped ? { dataRange: value } : value)
    },
  }
}
