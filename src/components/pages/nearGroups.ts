import { computed, inject, onUnmounted, provide, ref, shallowReactive, toRaw } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { screenHeight } from '@/host/layout'

/** Rows stay drawn within so many screens above and below the one that is shown. */
const screensKept = 3
/** So many groups are near the screen wherever it is. */
const nearAnyway = 3

/** The groups in sight and those around them, until these fill `reach` pixels on either side. */
export function groupsAround(seen: Iterable<number>, heights: Map<number, number>, reach: number) {
  const near = new Set(seen)
  for (const at of seen) {
    for (const step of [-1, 1]) {
      let way = 0
      for (let next = at + step; way < reach && heights.has(next); next += step) {
        near.add(next)
        way += heights.get(next)!
      }
    }
  }
  return near
}

/** What the groups of one list have told of themselves, and which of them are far from the screen. */
function createNearGroups() {
  let reach: number | undefined
  const heights = new Map<number, number>()
  const seen = new Set<number>()
  /** Those that were in sight last. At first the list may begin below the screen. */
  let last = [0]
  const isLong = ref(false)
  let count = 0
  /** Those that are not drawn, with the space that they take. */
  const far = shallowReactive(new Map<number, number>())

  return {
    far,
    /** Whether it is worth knowing where each group is; once it is, it stays so until the list starts anew. */
    isLong,
    join() {
      count++
      if (count > nearAnyway)
        isLong.value = true
    },
    report(at: number, isSeen: boolean, height: number) {
      heights.set(at, height)
      if (isSeen)
        seen.add(at)
      else
        seen.delete(at)
      // Between two reports, and while the rows are out of sight, none is seen: what is drawn stays so.
      last = seen.size ? [...seen] : last
      const near = groupsAround(last, heights, reach ??= screensKept * screenHeight())
      // Of hundreds, one or two change: to look is cheaper than to tell.
      const known = toRaw(far)
      heights.forEach((height, at) => {
        if (near.has(at) && known.has(at))
          far.delete(at)
        else if (!near.has(at) && known.get(at) !== height)
          far.set(at, height)
      })
    },
    /** The rows of a group have become fewer or more. */
    resize(at: number, factor: number) {
      for (const known of [heights, far]) {
        if (known.has(at))
          known.set(at, known.get(at)! * factor)
      }
    },
    leave(at: number) {
      count--
      if (!count) {
        isLong.value = false
        last = [0]
      }
      heights.delete(at)
      seen.delete(at)
      far.delete(at)
    },
  }
}

const nearGroupsKey: InjectionKey<ReturnType<typeof createNearGroups>> = Symbol('near groups')

/** The list's side: knows for its groups which of them are near the screen. */
export const provideNearGroups = () => provide(nearGroupsKey, createNearGroups())

/** A group's side: the space that it takes while it is not drawn. */
export function useNearGroup(at: number) {
  const { far, isLong, join, report, resize, leave } = inject(nearGroupsKey)!
  join()
  onUnmounted(() => leave(at))

  return {
    isLong,
    space: computed(() => far.get(at)),
    report: (isSeen: boolean, height: number) => report(at, isSeen, height),
    resize: (factor: number) => resize(at, factor),
  }
}

const opened = new WeakMap<object, Ref>()

/** A card's side: what somebody has opened in it. It is kept with the record, since the card goes while it is far from the screen. */
export function useOpened<T>(record: object, start: T): Ref<T> {
  const state = opened.get(toRaw(record)) ?? ref(start)
  opened.set(toRaw(record), state)
  return state
}
