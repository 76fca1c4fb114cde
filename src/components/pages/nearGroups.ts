import { computed, inject, onUnmounted, provide, ref, shallowReactive, toRaw } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { screenHeight } from '@/host/layout'

/** Number of screens above and below the visible part of the list in which rows stay rendered. */
const screensKept = 3
/** Lists with no more groups than this are always fully rendered. */
const nearAnyway = 3

/** Returns the visible groups and those within `reach` pixels above and below them. */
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

/** Tracks which groups of a list are visible, to find those that are far from the screen. */
function createNearGroups() {
  let reach: number | undefined
  const heights = new Map<number, number>()
  const seen = new Set<number>()
  /** Groups that were visible last. Initially the first one, because the list may start below the screen. */
  let last = [0]
  const isLong = ref(false)
  let count = 0
  /** Heights in px of the groups that are far from the screen, by index. Their rows aren't rendered. */
  const far = shallowReactive(new Map<number, number>())

  return {
    far,
    /** Whether the list is long enough to track its groups. Stays true until the list is empty. */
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
      // No group is visible between two reports or while the list is scrolled out of view. The last visible ones stay
      // rendered then.
      last = seen.size ? [...seen] : last
      const near = groupsAround(last, heights, reach ??= screensKept * screenHeight())
      // Read from the raw map and only write changes, because the reactive map is slow with hundreds of groups.
      const known = toRaw(far)
      heights.forEach((height, at) => {
        if (near.has(at) && known.has(at))
          far.delete(at)
        else if (!near.has(at) && known.get(at) !== height)
          far.set(at, height)
      })
    },
    /** Scales the height of a group when rows were added or removed. */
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

export const provideNearGroups = () => provide(nearGroupsKey, createNearGroups())

/** Registers a group. `space` is its height while its rows aren't rendered. */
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

/**
 * Returns a ref for a card's state, such as whether it is expanded. It is stored by record, because the card unmounts
 * while it is far from the screen.
 */
export function useOpened<T>(record: object, start: T): Ref<T> {
  const state = opened.get(toRaw(record)) ?? ref(start)
  opened.set(toRaw(record), state)
  return state
}
