import { computed } from 'vue'
import { provideNearGroups } from './nearGroups'

const size = 5

/** Splits rows into groups. A group stays the same array while its rows do, so that it doesn't render again. */
export function regroup<R>(rows: R[], before: R[][]) {
  return Array.from({ length: Math.ceil(rows.length / size) }, (_, at) => {
    const group = rows.slice(at * size, (at + 1) * size)
    const last = before[at]
    return last?.length === group.length && last.every((row, i) => row === group[i]) ? last : group
  })
}

/**
 * Provides the rows of a list in groups. Render each one with a `RowGroup`, which only renders rows near the screen.
 */
export function useRowGroups<R>(rows: () => R[]) {
  provideNearGroups()
  return computed<R[][]>((before = []) => regroup(rows(), before))
}
