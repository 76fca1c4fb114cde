import { computed, nextTick, proxyRefs, ref, shallowRef } from 'vue'
import { goBack } from '@/state/navigation'
import { debounce } from '@/utils/timing'
import { useSelectorResult } from './useSelectorResult'
import { useInitialState } from '@/behaviors/pageChannel'
import { useSelectorRows } from './useSelectorRows'
import type { InitialState, Row, SelectorOptions } from './selectorTypes'
import { toKey, useMultiSelect } from './useMultiSelect'

/**
 * State of a selector page. Receives the initial state from the opener, loads the rows, keeps the selection while the
 * user searches, and returns it to the opener.
 */
export function useSelector<R extends Row>(options: SelectorOptions<R>) {
  const { startEvent = 'channelValue', read = start => start, textOf, multi, pickWait } = options
  const { single = row => ({ value: row.id, valueStr: textOf(row), item: row }) } = options

  const start = shallowRef<InitialState>({})
  const isStarted = ref(false)
  const isMulti = computed(() => Boolean(start.value.isMulti))

  const keyOf = (row: R) => toKey(options.keyOf ? options.keyOf(row, start.value) : row.id)
  const isLocked = (row: R) => options.isLocked?.(row, start.value) ?? false

  const { result: selectedKeys, begin: setInitialSelection, toggle, see: addListedRows, choice: getSelection, add, clear } = useMultiSelect(keyOf, textOf)
  const { load, next, pull, ...list } = useSelectorRows(options, { start, keyOf, see: addListedRows })

  const { emit } = useInitialState<InitialState | undefined>(startEvent, (initial) => {
    start.value = read(initial ?? {})
    isStarted.value = true
    if (isMulti.value)
      setInitialSelection(start.value)
    // Wait for the page's own `onLoad`, because the parameters may depend on its query.
    nextTick(load)
  })
  const { answer, answerWith, leave } = useSelectorResult(emit)

  const submitRow = (row: R) => answerWith(() => single(row, start.value))
  const submitRowDebounced = pickWait ? debounce(submitRow, pickWait) : submitRow

  function onTap(row: R) {
    if (isLocked(row))
      return
    if (isMulti.value)
      toggle(row, options.dropOnUntick)
    else
      submitRowDebounced(row)
  }

  return proxyRefs({
    ...list,
    start,
    isStarted,
    isMulti,
    count: computed(() => selectedKeys.value.length),
    isChosen: (row: R) => isMulti.value && selectedKeys.value.includes(keyOf(row)),
    isLocked,
    add,
    clear,
    onTap,
    onSubmit: () => answerWith(() => multi(getSelection(), start.value)),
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
