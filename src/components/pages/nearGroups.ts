import { computed, inject, onUnmounted, provide, shallowReactive } from 'vue'
import type { InjectionKey } from 'vue'
import { screenHeight } from '@/host/layout'

/** Rows stay drawn within so many screens above and below the one that is shown. */
const screensKept = 3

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

/** What the groups of one list have told of themselves, and which of them are near the screen. */
function createNearGroups() {
  const reach = screensKept * screenHeight()
  const heights = shallowReactive(new Map<number, number>())
  const seen = shallowReactive(new Set<number>())
  // Between two reports, and while the rows are out of sight, none is seen: those before stay, and at first all.
  const near = computed<Set<number> | undefined>(before => seen.size ? groupsAround(seen, heights, reach) : before)
  return { heights, seen, near }
}

const nearGroupsKey: InjectionKey<ReturnType<typeof createNearGroups>> = Symbol('near groups')
const openCardsKey: InjectionKey<Set<() => boolean>> = Symbol('open cards')

/** The list's side: knows for its groups which of them are near the screen. */
export const provideNearGroups = () => provide(nearGroupsKey, createNearGroups())

/** A group's side: whether it is drawn, and the space that it takes otherwise. */
export function useNearGroup(at: number) {
  const { heights, seen, near } = inject(nearGroupsKey)!
  const openCards = shallowReactive(new Set<() => boolean>())
  provide(openCardsKey, openCards)

  onUnmounted(() => {
    heights.delete(at)
    seen.delete(at)
  })

  return {
    // Nobody knows the space of a group that has not been measured yet.
    isDrawn: computed(() => !heights.has(at) || !near.value || near.value.has(at) || [...openCards].some(isOpen => isOpen())),
    height: computed(() => heights.get(at)),
    report(isSeen: boolean, height: number) {
      heights.set(at, height)
      if (isSeen)
        seen.add(at)
      else
        seen.delete(at)
    },
    /** Its rows have become fewer or more. */
    resize(factor: number) {
      if (heights.has(at))
        heights.set(at, heights.get(at)! * factor)
    },
  }
}

/** A card's side: while somebody has opened something in it, it stays drawn however far it is scrolled away. */
export function stayWhileOpen(isOpen: () => boolean) {
  const openCards = inject(openCardsKey, undefined)
  openCards?.add(isOpen)
  onUnmounted(() => openCards?.delete(isOpen))
}
