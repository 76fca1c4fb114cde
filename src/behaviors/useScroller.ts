import { getCurrentInstance, inject, nextTick, provide, ref } from 'vue'
import type { ComponentInternalInstance, InjectionKey } from 'vue'
import { getBox } from '@/host/layout'

interface Scroller { scrollTo?: (component: ComponentInternalInstance, rowSelector: string) => void }

const scrollerKey: InjectionKey<Scroller> = Symbol('scroller')
const scrollTargetKey: InjectionKey<() => void> = Symbol('scroll target')

/**
 * Provides the scroller that a form and its frame share. `useScroller` in the frame sets its `scrollTo`. Forms that
 * render their slot inside a frame have to call this too, because in mini programs the fields can't inject what the
 * frame provides.
 */
export function provideScroller() {
  const scroller = inject(scrollerKey, {})
  provide(scrollerKey, scroller)
  return scroller
}

/** For frames: returns the `scroll-top` value of their scroll view, and lets rows scroll into view. */
export function useScroller(scrollViewSelector: string) {
  const frame = getCurrentInstance()!
  const scrollTop = ref(0)
  provideScroller().scrollTo = async (component, rowSelector) => {
    const [areaBox, rowBox] = await Promise.all([getBox(frame, scrollViewSelector), getBox(component, rowSelector)])
    if (!areaBox || !rowBox)
      return
    // Set the current position first, because the scroll view ignores an unchanged value, even if the user has scrolled
    // in the meantime.
    scrollTop.value = areaBox.scrollTop
    await nextTick()
    scrollTop.value = Math.max(areaBox.scrollTop + rowBox.top - areaBox.top - 12, 0)
  }
  return scrollTop
}

/**
 * For rows: returns a function that scrolls the row into view. After a validation error, the form calls it for the
 * field inside the row.
 */
export function provideScrollTarget(rowSelector: string) {
  const row = getCurrentInstance()!
  const scroller = inject(scrollerKey, undefined)
  const scrollToRow = () => scroller?.scrollTo?.(row, rowSelector)
  provide(scrollTargetKey, scrollToRow)
  return scrollToRow
}

/** For fields: returns the function of the row that contains the field. */
export const useScrollTarget = () => inject(scrollTargetKey, undefined)
