import { computed, nextTick, proxyRefs, ref, shallowRef } from 'vue'
import { goBack } from '@/state/navigation'
import { debounce, ignoreSecondTap } from '@/utils/timing'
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
  const { startEvent = 'channelValue', convertInitialState = initialState => initialState, textOf, getMultiResult, tapDebounce } = options
  const { getSingleResult = row => ({ value: row.id, valueStr: textOf(row), item: row }) } = options

  const initialState = shallowRef<InitialState>({})
  const hasInitialState = ref(false)
  const isMulti = computed(() => Boolean(initialState.value.isMulti))

  const keyOf = (row: R) => toKey(options.keyOf ? options.keyOf(row, initialState.value) : row.id)
  const isLocked = (row: R) => options.isLocked?.(row, initialState.value) ?? false

  const { selectedKeys, setInitialSelection, toggle, addListedRows, getSelection, add, clear } = useMultiSelect(keyOf, textOf)
  const { load, next, pull, ...list } = useSelectorRows(options, { initialState, keyOf, addListedRows })

  const { emit } = useInitialState<InitialState | undefined>(startEvent, (sentState) => {
    initialState.value = convertInitialState(sentState ?? {})
    hasInitialState.value = true
    if (isMulti.value)
      setInitialSelection(initialState.value)
    // Wait for the page's own `onLoad`, because the parameters may depend on its query.
    nextTick(load)
  })
  const { sendResult, submitResult, leave } = useSelectorResult(emit)

  const submitRow = (row: R) => submitResult(() => getSingleResult(row, initialState.value))
  const submitRowDebounced = tapDebounce ? debounce(submitRow, tapDebounce) : submitRow

  const toggleRow = ignoreSecondTap((row: R) => toggle(row, options.discardOnDeselect))

  function onTap(row: R) {
    if (isLocked(row))
      return
    if (isMulti.value)
      toggleRow(row)
    else
      submitRowDebounced(row)
  }

  return proxyRefs({
    ...list,
    initialState,
    hasInitialState,
    isMulti,
    count: computed(() => selectedKeys.value.length),
    isSelected: (row: R) => isMulti.value && selectedKeys.value.includes(keyOf(row)),
    isLocked,
    add,
    clear,
    onTap,
    onSubmit: () => submitResult(() => getMultiResult(getSelection(), initialState.value)),
    onCancel() {
      options.onCancel?.()
      goBack()
    },
    /** Loads the next page, or retries the one that failed. */
    next: () => hasInitialState.value && next(),
    pull: () => hasInitialState.value && pull(),
    sendResult,
    leave,
    emit,
  })
}

export type Selector<R extends Row = any> = ReturnType<typeof useSelector<R>>
