import { computed, inject, onUnmounted, provide, ref, shallowReactive, toRaw } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { screenHeight } from '@/host/layout'

/** Number of screens above and below the visible part of the list in which rows stay rendered. */
const renderedScreens = 3
/** Lists with no more groups than this are always fully rendered. */
const maxUntracked = 3

/** Returns the visible groups and those within `reach` pixels above and below them. */
export function groupsAround(visible: Iterable<number>, heights: Map<number, number>, reach: number) {
  const near = new Set(visible)
  for (const at of visible) {
    for (const step of [-1, 1]) {
      let distance = 0
      for (let next = at + step; distance < reach && heights.has(next); next += step) {
        near.add(next)
        distance += heights.get(next)!
      }
    }
  }
  return near
}

/** Tracks which groups of a list are visible, to find those that are far from the screen. */
function createNearGroups() {
  let reach: number | undefined
  const heights = new Map<number, number>()
  const visible = new Set<number>()
  /** Groups that were visible last. Initially the first one, because the list may start below the screen. */
  let lastVisible = [0]
  const isLong = ref(false)
  let count = 0
  /** Heights in px of the groups that are far from the screen, by index. Their rows aren't rendered. */
  const farHeights = shallowReactive(new Map<number, number>())

  return {
    far: farHeights,
    /** Whether the list is long enough to track its groups. Stays true until the list is empty. */
    isLong,
    join() {
      count++
      if (count > maxUntracked)
        isLong.value = true
    },
    report(at: number, isSeen: boolean, height: number) {
      heights.set(at, height)
      if (isSeen)
        visible.add(at)
      else
        visible.delete(at)
      // No group is visible between two reports or while the list is scrolled out of view. The last visible ones stay
      // rendered then.
      lastVisible = visible.size ? [...visible] : lastVisible
      const near = groupsAround(lastVisible, heights, reach ??= renderedScreens * screenHeight())
      // Read from the raw map and only write changes, because the reactive map is slow with hundreds of groups.
      const known = toRaw(farHeights)
      heights.forEach((height, at) => {
        if (near.has(at) && known.has(at))
          farHeights.delete(at)
        else if (!near.has(at) && known.get(at) !== height)
          farHeights.set(at, height)
      })
    },
    /** Scales the height of a group when rows were added or removed. */
    resize(at: number, factor: number) {
      for (const known of [heights, farHeights]) {
        if (known.has(at))
          known.set(at, known.get(at)! * factor)
      }
    },
    leave(at: number) {
      count--
      if (!count) {
        isLong.value = false
        lastVisible = [0]
      }
      heights.delete(at)
      visible.delete(at)
      farHeights.delete(at)
    },
  }
}

const nearGroupsKey: InjectionKey<ReturnType<typeof createNearGroups>> = Symbol('near groups')

export const provideNearGroups = () => provide(nearGroupsKey, createNearGroups())

/** Registers a group. `space` is its height while its rows aren't rendered. */
export function useNearGroup(at: number) {
  const { far: farHeights, isLong, join: register, report, resize, leave: unregister } = inject(nearGroupsKey)!
  register()
  onUnmounted(() => unregister(at))

  return {
    isLong,
    space: computed(() => farHeights.get(at)),
    report: (isSeen: boolean, height: number) => report(at, isSeen, height),
    resize: (factor: number) => resize(at, factor),
  }
}

const cardStates = new WeakMap<object, Ref>()

/**
 * Returns a ref for a card's state, such as whether it is expanded. It is stored by record, because the card unmounts
 * while it is far from the screen.
 */
export function useCardState<T>(record: object, start: T): Ref<T> {
  const state = cardStates.get(toRaw(record)) ?? ref(start)
  cardStates.set(toRaw(record), state)
  return state
}
