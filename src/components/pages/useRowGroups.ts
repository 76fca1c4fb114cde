import { computed } from 'vue'
import { provideNearGroups } from './nearGroups'

const groupSize = 5

/** Splits rows into groups. Reuses the arrays of groups whose rows haven't changed, so that they don't render again. */
export function regroup<R>(rows: R[], previousGroups: R[][]) {
  return Array.from({ length: Math.ceil(rows.length / groupSize) }, (_, index) => {
    const group = rows.slice(index * groupSize, (index + 1) * groupSize)
    const previousGroup = previousGroups[index]
    return previousGroup?.length === group.length && previousGroup.every((row, i) => row === group[i]) ? previousGroup : group
  })
}

/**
 * Provides the rows of a list in groups. Render each group with a `RowGroup`, which only renders rows near the screen.
 */
export function useRowGroups<R>(rows: () => R[]) {
  provideNearGroups()
  return computed<R[][]>((previousGroups = []) => regroup(rows(), previousGroups))
}
