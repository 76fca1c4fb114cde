import { computed } from 'vue'

const size = 5

/** The rows in groups, each of which stays the same array as long as its rows do. */
export function useRowGroups<R>(rows: () => R[]) {
  return computed<R[][]>((before = []) => {
    const all = rows()
    return Array.from({ length: Math.ceil(all.length / size) }, (_, at) => {
      const group = all.slice(at * size, (at + 1) * size)
      const last = before[at]
      return last?.length === group.length && last.every((row, i) => row === group[i]) ? last : group
    })
  })
}
