import { computed, inject, onUnmounted, provide, ref, shallowReactive, toRaw } from 'vue'
import type { InjectionKey, Ref } from 'vue'
import { getWindowHeight } from '@/host/layout'

/** Number of screens above and below the visible part of the list in which rows stay rendered. */
const renderedScreens = 3
/** A list renders all its rows until it has more groups than this. */
const maxUntracked = 3

/** Returns the visible groups and those within `reach` pixels above and below them. */
export function getNearGroups(visible: Iterable<number>, heights: Map<number, number>, reach: number) {
  const near = new Set(visible)
  for (const index of visible) {
    for (const step of [-1, 1]) {
      let distance = 0
      for (let next = index + step; distance < reach && heights.has(next); next += step) {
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
  const isListLong = ref(false)
  let groupCount = 0
  /** Heights in px of the groups that are far from the screen, by index. Their rows aren't rendered. */
  const farHeights = shallowReactive(new Map<number, number>())

  return {
    farHeights,
    /** Whether the list is long enough to track its groups. Stays true until the list is empty. */
    isListLong,
    register() {
      groupCount++
      if (groupCount > maxUntracked)
        isListLong.value = true
    },
    report(index: number, isVisible: boolean, height: number) {
      heights.set(index, height)
      if (isVisible)
        visible.add(index)
      else
        visible.delete(index)
      // `visible` can be empty between two reports, and while the list is scrolled out of view. The groups that were
      // visible last stay rendered then.
      lastVisible = visible.size ? [...visible] : lastVisible
      const near = getNearGroups(lastVisible, heights, reach ??= renderedScreens * getWindowHeight())
      // Read from the raw map and only write changes, because the reactive map is slow with hundreds of groups.
      const currentHeights = toRaw(farHeights)
      heights.forEach((height, index) => {
        if (near.has(index) && currentHeights.has(index))
          farHeights.delete(index)
        else if (!near.has(index) && currentHeights.get(index) !== height)
          farHeights.set(index, height)
      })
    },
    /** Scales the height of a group when rows were added or removed. */
    resize(index: number, factor: number) {
      for (const groupHeights of [heights, farHeights]) {
        if (groupHeights.has(index))
          groupHeights.set(index, groupHeights.get(index)! * factor)
      }
    },
    unregister(index: number) {
      groupCount--
      if (!groupCount) {
        isListLong.value = false
        lastVisible = [0]
      }
      heights.delete(index)
      visible.delete(index)
      farHeights.delete(index)
    },
  }
}

const nearGroupsKey: InjectionKey<ReturnType<typeof createNearGroups>> = Symbol('near groups')

export const provideNearGroups = () => provide(nearGroupsKey, createNearGroups())

/** Registers a group. `placeholderHeight` is its height while its rows aren't rendered. */
export function useNearGroup(index: number) {
  const { farHeights, isListLong, register, report, resize, unregister } = inject(nearGroupsKey)!
  register()
  onUnmounted(() => unregister(index))

  return {
    isListLong,
    placeholderHeight: computed(() => farHeights.get(index)),
    report: (isVisible: boolean, height: number) => report(index, isVisible, height),
    resize: (factor: number) => resize(index, factor),
  }
}

const cardStates = new WeakMap<object, Ref>()

/**
 * Returns a ref for a card's state, such as whether it is expanded. It is stored by record, because the card unmounts
 * while it is far from the screen.
 */
export function useCardState<T>(record: object, initialValue: T): Ref<T> {
  const state = cardStates.get(toRaw(record)) ?? ref(initialValue)
  cardStates.set(toRaw(record), state)
  return state
}
