import { computed, ref } from 'vue'
import { Enums } from '@/enums'
import { read, write } from '@/host/storage'

const { PRODUCE, OUTSOURCING, PURCHASE } = Enums.SOURCE

/** Options to filter goods by their source. */
export const dataRangeArr = [
  { text: '全部', value: '' },
  ...[PRODUCE, OUTSOURCING, PURCHASE].map(({ v, name }) => ({ text: name, value: v })),
]

type Range = number | string

const isRange = (value: unknown) => dataRangeArr.some(range => range.value === value)

const getRangeOfRecord = (value: unknown) => (value as { dataRange?: unknown } | null | undefined)?.dataRange

/**
 * Returns the goods source that the user last selected in this context. `context` is the storage key, usually the
 * opener's `pageType`.
 * With `isWrapped`, the value is stored as `{ dataRange }`. Other selectors ignore that format, because they may not
 * have a menu to change the filter again.
 */
export function getStoredRange(context = '', isWrapped = false): Range {
  const storedValue = context && read(context)
  const stored = isWrapped ? getRangeOfRecord(storedValue) : storedValue
  return stored && isRange(stored) ? stored as Range : ''
}

export function useDataRange(isWrapped = false) {
  const context = ref('')
  const selected = ref<Range>('')
  return {
    range: computed(() => selected.value),
    restoreRange(pageType = '') {
      context.value = pageType
      selected.value = getStoredRange(pageType, isWrapped)
    },
    selectRange(value: Range) {
      selected.value = value
      const storedValue = context.value && read(context.value)
      // Don't overwrite other data that is stored under the same key.
      if (context.value && (storedValue === undefined || isRange(storedValue) || isRange(getRangeOfRecord(storedValue))))
        write(context.value, isWrapped ? { dataRange: value } : value)
    },
  }
}
