import { computed, ref } from 'vue'
import { Enums } from '@/enums'
import { read, write } from '@/utils/storage'

const { PRODUCE, OUTSOURCING, PURCHASE } = Enums.SOURCE

/** Where the goods of a list come from. */
export const dataRangeArr = [
  { text: '全部', value: '' },
  ...[PRODUCE, OUTSOURCING, PURCHASE].map(({ v, name }) => ({ text: name, value: v })),
]

type Range = number | string

const isRange = (value: unknown) => dataRangeArr.some(range => range.value === value)

/** The range last chosen in the same context, which names its place in the storage. */
export function storedRange(context = ''): Range {
  const stored = context && read<Range>(context)
  return stored && isRange(stored) ? stored : ''
}

export function useDataRange() {
  const context = ref('')
  const chosen = ref<Range>('')
  return {
    range: computed(() => chosen.value),
    restore(pageType = '') {
      context.value = pageType
      chosen.value = storedRange(pageType)
    },
    choose(value: Range) {
      chosen.value = value
      const held = context.value && read(context.value)
      // A context that bears the name of something else that is stored has no memory.
      if (context.value && (held === undefined || isRange(held)))
        write(context.value, value)
    },
  }
}
