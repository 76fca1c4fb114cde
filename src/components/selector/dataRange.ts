import { computed, ref } from 'vue'
import { Enums } from '@/enums'
import { read, write } from '@/host/storage'

const { PRODUCE, OUTSOURCING, PURCHASE } = Enums.SOURCE

/** Where the goods of a list come from. */
export const dataRangeArr = [
  { text: '全部', value: '' },
  ...[PRODUCE, OUTSOURCING, PURCHASE].map(({ v, name }) => ({ text: name, value: v })),
]

type Range = number | string

const isRange = (value: unknown) => dataRangeArr.some(range => range.value === value)

const inRecord = (value: unknown) => (value as { dataRange?: unknown } | null | undefined)?.dataRange

/**
 * The range last chosen in the same context, which names its place in the storage. Some pages keep it in a record:
 * what is chosen there does not narrow the lists of the others, which may show no way to change it.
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
      // A context that bears the name of something else that is stored has no memory.
      if (context.value && (held === undefined || isRange(held) || isRange(inRecord(held))))
        write(context.value, isRecord ? { dataRange: value } : value)
    },
  }
}
