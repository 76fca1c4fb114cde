import type { InitialState } from '@/components/selector/selectorTypes'

/** Removes records from `resultItems` that aren't selected. Some openers also pass those that the user has removed. */
export function removeUnselected(start: InitialState): InitialState {
  const keys = [start.value ?? []].flat().map(String)
  return { ...start, resultItems: [start.resultItems ?? []].flat().filter(row => keys.includes(String((row as { id: unknown }).id))) }
}
