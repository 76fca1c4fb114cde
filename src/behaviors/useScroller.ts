import { getCurrentInstance, inject, nextTick, provide, ref } from 'vue'
import type { ComponentInternalInstance, InjectionKey } from 'vue'
import { getBox } from '@/host/layout'

interface Scroller { scrollTo?: (component: ComponentInternalInstance, rowSelector: string) => void }

const scrollerKey: InjectionKey<Scroller> = Symbol('scroller')
const scrollTargetKey: InjectionKey<() => void> = Symbol('scroll target')

/**
 * Call it in forms that pass their slot on to a frame. In mini programs, the fields in that slot inject from the form
 * instead of the frame, so the form provides the object, and the frame sets its `scrollTo`.
 */
export function provideScroller() {
  const scroller = inject(scrollerKey, {})
  provide(scrollerKey, scroller)
  return scroller
}

/** For frames: returns the `scroll-top` value for the scroll view `selector`, and lets rows scroll into view. */
export function useScroller(selector: string) {
  const frame = getCurrentInstance()!
  const scrollTop = ref(0)
  provideScroller().scrollTo = async (component, rowSelector) => {
    const [areaBox, rowBox] = await Promise.all([getBox(frame, selector), getBox(component, rowSelector)])
    if (!areaBox || !rowBox)
      return
    // Set the current position first. The user may have scrolled since, and setting the same target again would have no
    // effect.
    scrollTop.value = areaBox.scrollTop
    await nextTick()
    scrollTop.value = Math.max(areaBox.scrollTop + rowBox.top - areaBox.top - 12, 0)
  }
  return scrollTop
}

/** For rows: returns a function that scrolls the row into view. The fields inside use it for validation errors. */
export function provideScrollTarget(selector: string) {
  const row = getCurrentInstance()!
  const scroller = inject(scrollerKey, undefined)
  const scrollToRow = () => scroller?.scrollTo?.(row, selector)
  provide(scrollTargetKey, scrollToRow)
  return scrollToRow
}

export const useScrollTarget = () => inject(scrollTargetKey, undefined)
