import { getCurrentInstance, inject, nextTick, provide, ref } from 'vue'
import type { ComponentInternalInstance, InjectionKey } from 'vue'
import { boxOf } from '@/host/layout'

interface Scroller { show?: (row: ComponentInternalInstance, selector: string) => void }

const scrollerKey: InjectionKey<Scroller> = Symbol('scroller')
const rowKey: InjectionKey<() => void> = Symbol('row')

/**
 * For a form that draws a frame around its slot. Mini programs give a row what is provided where it is written, not what
 * is provided around the place where it is drawn: the form has to know the frame for it.
 */
export function provideScroller() {
  const scroller = inject(scrollerKey, {})
  provide(scrollerKey, scroller)
  return scroller
}

/** The frame's side: answers the `scroll-top` of its scrolling area, in which rows can show themselves. */
export function useScroller(selector: string) {
  const frame = getCurrentInstance()!
  const scrollTop = ref(0)
  provideScroller().show = async (component, row) => {
    const [area, place] = await Promise.all([boxOf(frame, selector), boxOf(component, row)])
    if (!area || !place)
      return
    // The area has been scrolled by hand since: a place that it was sent to before would be no news.
    scrollTop.value = area.scrollTop
    await nextTick()
    scrollTop.value = Math.max(area.scrollTop + place.top - area.top - 12, 0)
  }
  return scrollTop
}

/** A row's side: the fields in it bring it into sight when something is wrong with them, and so does what is answered. */
export function provideRow(selector: string) {
  const row = getCurrentInstance()!
  const scroller = inject(scrollerKey, undefined)
  const showRow = () => scroller?.show?.(row, selector)
  provide(rowKey, showRow)
  return showRow
}

export const useRow = () => inject(rowKey, undefined)
