import { computed, nextTick, proxyRefs, ref, shallowRef } from 'vue'
import { goBack } from '@/state/navigation'
import { debounce } from '@/utils/timing'
import { useAnswer } from './useAnswer'
import { useInitialState } from '@/behaviors/pageChannel'
import { useSelectorRows } from './useSelectorRows'
import type { Row, SelectorOptions, Start } from './selectorTypes'
import { toKey, useChoice } from './useChoice'

/**
 * State of a selector page. Receives the initial state from the opener, loads the rows, keeps the selection while the
 * user searches, and returns it to the opener.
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
    // Wait for the page's own `onLoad`, because the parameters may depend on its query.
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
    /** Loads the next page, or retries the one that failed. */
    next: () => isStarted.value && next(),
    pull: () => isStarted.value && pull(),
    answer,
    leave,
    emit,
  })
}

export type Selector<R extends Row = any> = ReturnType<typeof useSelector<R>>
