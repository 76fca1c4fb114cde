import { onMounted, onUnmounted } from 'vue'
import type { ComponentInternalInstance } from 'vue'
import { nativeOf } from './native'

/**
 * What the host around the app lays over the top of a page, as style variables. The browser and the
 * phone app know the height of their status bar by themselves, and have no menu button in the title bar.
 */
export function hostBars() {
  let bars = {}
  // #ifdef MP-WEIXIN
  const { statusBarHeight, windowWidth } = uni.getSystemInfoSync()
  bars = {
    '--status-bar-height': `${statusBarHeight}px`,
    '--menu-button-width': `${windowWidth - uni.getMenuButtonBoundingClientRect().left}px`,
  }
  // #endif
  return bars
}

/** Whether a part of a component is on the screen, or no further than `margin` below it. */
export function isInSight(component: ComponentInternalInstance | null, selector: string, margin = 0) {
  return new Promise<boolean>((resolve) => {
    uni.createSelectorQuery().in(component?.proxy).select(selector).boundingClientRect((box) => {
      const { top = 0, height = 0 } = (box ?? {}) as UniApp.NodeInfo
      resolve(height > 0 && top < uni.getSystemInfoSync().windowHeight + margin)
    }).exec()
  })
}

/** Runs `seen` each time that a part of a component comes into sight. */
export function whenInSight(component: ComponentInternalInstance | null, selector: string, seen: () => void) {
  let observer: UniApp.IntersectionObserver | undefined
  onMounted(() => {
    observer = uni.createIntersectionObserver(nativeOf(component?.proxy))
    observer.relativeToViewport().observe(selector, ({ intersectionRatio }) => intersectionRatio > 0 && seen())
  })
  onUnmounted(() => observer?.disconnect())
}

/** Where a part of a component is, and how far its content has been scrolled. */
export function boxOf(component: ComponentInternalInstance | null, selector: string) {
  return new Promise<{ top: number, scrollTop: number } | undefined>((resolve) => {
    uni.createSelectorQuery().in(component?.proxy).select(selector).fields({ rect: true, scrollOffset: true }, (box) => {
      const { top, scrollTop = 0 } = (box ?? {}) as UniApp.NodeInfo
      resolve(top === undefined ? undefined : { top, scrollTop })
    }).exec()
  })
}

/** How far the tops of all parts that match lie below the top of the area that holds them. */
export function topsWithin(component: ComponentInternalInstance | null, area: string, selector: string) {
  return new Promise<number[]>((resolve) => {
    const query = uni.createSelectorQuery().in(component?.proxy)
    query.select(area).boundingClientRect()
    query.selectAll(selector).boundingClientRect()
    query.exec(([holder, parts]: [UniApp.NodeInfo | null, UniApp.NodeInfo[] | null]) =>
      resolve((parts ?? []).map(({ top = 0 }) => top - (holder?.top ?? 0))))
  })
}
