import { computed } from 'vue'
import { provideNearGroups } from './nearGroups'

const size = 5

/** The rows in groups, each of which stays the same array as long as its rows do. */
export function regroup<R>(rows: R[], before: R[][]) {
  return Array.from({ length: Math.ceil(rows.length / size) }, (_, at) => {
    const group = rows.slice(at * size, (at + 1) * size)
    const last = before[at]
    return last?.length === group.length && last.every((row, i) => row === group[i]) ? last : group
  })
}

/** The groups of a list, each for a `RowGroup`, which draws its rows while they are near the screen. */
export function useRowGroups<R>(rows: () => R[]) {
  provideNearGroups()
  return computed<R[][]>((before = []) => regroup(rows(), before))
}
