import { computed } from 'vue'
import { provideNearGroups } from './nearGroups'

const groupSize = 5

/** Splits rows into groups. A group stays the same array while its rows do, so that it doesn't render again. */
export function regroup<R>(rows: R[], previousGroups: R[][]) {
  return Array.from({ length: Math.ceil(rows.length / groupSize) }, (_, at) => {
    const group = rows.slice(at * groupSize, (at + 1) * groupSize)
    const previousGroup = previousGroups[at]
    return previousGroup?.length === group.length && previousGroup.every((row, i) => row === group[i]) ? previousGroup : group
  })
}

/**
 * Provides the rows of a list in groups. Render each one with a `RowGroup`, which only renders rows near the screen.
 */
export function useRowGroups<R>(rows: () => R[]) {
  provideNearGroups()
  return computed<R[][]>((previousGroups = []) => regroup(rows(), previousGroups))
}
