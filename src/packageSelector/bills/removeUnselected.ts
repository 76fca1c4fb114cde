import type { InitialState } from '@/components/selector/selectorTypes'

/** Removes unselected records from `resultItems`. Some openers also pass records that the user has removed. */
export function removeUnselected(initialState: InitialState): InitialState {
  const keys = [initialState.value ?? []].flat().map(String)
  return {
    ...initialState,
    resultItems: [initialState.resultItems ?? []].flat().filter(row => keys.includes(String((row as { id: unknown }).id))),
  }
}
