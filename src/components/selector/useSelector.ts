import { computed, nextTick, proxyRefs, ref, shallowRef } from 'vue'
import { goBack } from '@/state/navigation'
import { debounce } from '@/utils/timing'
import { useAnswer } from './useAnswer'
import { useInitialState } from '@/behaviors/pageChannel'
import { useSelectorRows } from './useSelectorRows'
import type { Row, SelectorOptions, Start } from './selectorTypes'
import { toKey, useChoice } from './useChoice'

/**
 * The page on which another one lets choose records. It waits for the start state, lists, searches, holds the
 * choice over all searches and answers it.
 */
export function useSelector<R extends Row>(options: SelectorOptions<R>) {
  const { startEvent = 'channelValue', read = start => start, textOf, multi, pickWait } = options
  const { single = row => ({ value: row.id, valueStr: textOf(row), item: row }) } = options

  const start = shallowRef<Start>({})
  const isStarted = ref(false)
  const isMulti = computed(() => Boolean(start.value.isMulti))

  const keyOf = (row: R) => toKey(options.keyOf ? options.keyOf(row, start.value) : row.id)
  const isLocked = (row: R) => options.isLocked?.(row, start.value) ?? false

  const { result, begin, toggle, see, choice, add, clear } = useChoice(keyOf, textOf)
  const { load, next, pull, ...list } = useSelectorRows(options, { start, keyOf, see })

  const { emit } = useInitialState<Start | undefined>(startEvent, (given) => {
    start.value = read(given ?? {})
    isStarted.value = true
    if (isMulti.value)
      begin(start.value)
    // The page reads its own options while it loads.
    nextTick(load)
  })
  const { answer, answerWith, leave } = useAnswer(emit)

  const pickNow = (row: R) => answerWith(() => single(row, start.value))
  const pick = pickWait ? debounce(pickNow, pickWait) : pickNow

  function onTap(row: R) {
    if (isLocked(row))
      return
    if (isMulti.value)
      toggle(row, options.dropOnUntick)
    else
      pick(row)
  }

  return proxyRefs({
    ...list,
    start,
    isStarted,
    isMulti,
    count: computed(() => result.value.length),
    isChosen: (row: R) => isMulti.value && result.value.includes(keyOf(row)),
    isLocked,
    add,
    clear,
    onTap,
    onSubmit: () => answerWith(() => multi(choice(), start.value)),
    onCancel() {
      options.cancelled?.()
      goBack()
    },
    /** The next page, or the one that failed. */
    next: () => isStarted.value && next(),
    pull: () => isStarted.value && pull(),
    answer,
    leave,
    emit,
  })
}

export type Selector<R extends Row = any> = ReturnType<typeof useSelector<R>>
