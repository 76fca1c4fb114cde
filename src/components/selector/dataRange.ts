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

const inRecord = (value: unknown) => (value as { dataRange?: unknown } | null | undefined)?.dataRange

/**
 * Returns the goods source that the user last selected in this context. `context` is the storage key, usually the
 * opener's `pageType`.
 * With `isRecord`, the value is stored as `{ dataRange }`. Other selectors ignore that format, because they may not
 * have a menu to change the filter again.
 */
export function storedRange(context = '', isRecord = false): Range {
  const held = context && read(context)
  const stored = isRecord ? inRecord(held) : held
  return stored && isRange(stored) ? stored as Range : ''
}

export function useDataRange(isRecord = false) {
  const context = ref('')
  const chosen = ref<Range>('')
  return {
    range: computed(() => chosen.value),
    restore(pageType = '') {
      context.value = pageType
      chosen.value = storedRange(pageType, isRecord)
    },
    choose(value: Range) {
      chosen.value = value
      const held = context.value && read(context.value)
      // Don't overwrite other data that is stored under the same key.
      if (context.value && (held === undefined || isRange(held) || isRange(inRecord(held))))
        write(context.value, isRecord ? { dataRange: value } : value)
    },
  }
}
