import type { Start } from '@/components/selector/selectorTypes'

/** Some openers send along records that are no longer chosen. */
export function chosenOnly(start: Start): Start {
  const keys = [start.value ?? []].flat().map(String)
  return { ...start, resultItems: [start.resultItems ?? []].flat().filter(row => keys.includes(String((row as { id: unknown }).id))) }
}
