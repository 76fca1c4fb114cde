import { onShow } from '@dcloudio/uni-app'
import { nextTick, onBeforeUnmount, onMounted, onUnmounted } from 'vue'
import type { ComponentInternalInstance } from 'vue'
import { nativeOf } from './native'

export const screenHeight = () => uni.getSystemInfoSync().windowHeight

/** So many milliseconds after a component, the rows in its slot stand. Mini programs draw them in updates of their own, others at once. */
export let slotDelay = 0
// #ifdef MP-WEIXIN
slotDelay = 300
// #endif

/**
 * Tells whether a part of a component is in sight, and how high it is: once the rows around it stand, and each time that
 * it comes or goes. The function that is answered asks for it anew, since what comes and goes within a moment is no change.
 * Nothing is watched as long as nobody wants to know.
 */
export function followSight(component: ComponentInternalInstance, selector: string, tell: (isSeen: boolean, height: number) => void, isWanted = () => true) {
  // #ifdef H5
  if (!window.IntersectionObserver)
    return () => {}
  // #endif
  let observer: UniApp.IntersectionObserver | undefined

  async function look() {
    await (slotDelay ? new Promise(resolve => setTimeout(resolve, slotDelay)) : nextTick())
    observer?.disconnect()
    if (component.isUnmounted || !isWanted())
      return
    observer = uni.createIntersectionObserver(nativeOf(component.proxy))
    observer.relativeToViewport().observe(selector, ({ intersectionRatio, boundingClientRect: { top, bottom } }) => {
      // A page beneath another one has no heights: it shows again as it was.
      if (bottom > top)
        tell(intersectionRatio > 0, bottom - top)
    })
  }

  onMounted(look)
  onBeforeUnmount(() => observer?.disconnect())
  return look
}

/** What scrolls something of a page: below another one it can't, and does so when the page shows again. */
export function alsoWhenShown(run: () => void) {
  let isWanted = false
  onShow(() => {
    if (isWanted)
      nextTick(run)
    isWanted = false
  })
  return () => {
    isWanted = true
    run()
  }
}

/** Runs when a phone is folded, unfolded or turned. A keyboard changes the height alone. */
export function onWidthChange(run: () => void) {
  let width = uni.getSystemInfoSync().windowWidth
  const scroll = alsoWhenShown(run)
  function hear({ size: { windowWidth } }: UniApp.WindowResizeResult) {
    if (windowWidth === width)
      return
    width = windowWidth
    scroll()
  }
  uni.onWindowResize(hear)
  onUnmounted(() => uni.offWindowResize(hear))
}

/** Asks a component's own page. The phone app would ask the one on top, which may be another by now. */
function queryIn(component: ComponentInternalInstance | null) {
  const createQuery: (page?: unknown) => UniApp.SelectorQuery = uni.createSelectorQuery
  return createQuery(component?.root.proxy).in(component?.proxy)
}

/** Where a part of a component is, and how far its content has been scrolled. */
export function boxOf(component: ComponentInternalInstance | null, selector: string) {
  return new Promise<{ top: number, left: number, right: number, bottom: number, scrollTop: number } | undefined>((resolve) => {
    queryIn(component).select(selector).fields({ rect: true, scrollOffset: true }, (box) => {
      const { top, left = 0, right = 0, bottom = 0, scrollTop = 0 } = (box ?? {}) as UniApp.NodeInfo
      resolve(top === undefined ? undefined : { top, left, right, bottom, scrollTop })
    }).exec()
  })
}

/** Whether the edge of an area that scrolls sideways cuts off a part of it. Less than a pixel is rounding. */
export async function isCutOff(component: ComponentInternalInstance | null, area: string, part: string) {
  const [holder, box] = await Promise.all([boxOf(component, area), boxOf(component, part)])
  return holder !== undefined && box !== undefined && (box.left < holder.left - 1 || box.right > holder.right + 1)
}

/** How far the tops of all parts that match lie below the top of the area that holds them. */
export function topsWithin(component: ComponentInternalInstance | null, area: string, selector: string) {
  return new Promise<number[]>((resolve) => {
    const query = queryIn(component)
    query.select(area).boundingClientRect()
    query.selectAll(selector).boundingClientRect()
    query.exec(([holder, parts]: [UniApp.NodeInfo | null, UniApp.NodeInfo[] | null]) =>
      resolve((parts ?? []).map(({ top = 0 }) => top - (holder?.top ?? 0))))
  })
}
