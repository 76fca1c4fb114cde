import { onShow } from '@dcloudio/uni-app'
import { nextTick, onBeforeUnmount, onMounted, onUnmounted, ref, watch } from 'vue'
import type { ComponentInternalInstance } from 'vue'
import { getNativeComponent } from './nativeComponent'

export const getWindowHeight = () => uni.getSystemInfoSync().windowHeight

/**
 * Delay in ms until the rows in a slot have rendered. 0 except in mini programs, where they render later than the
 * component.
 */
export let slotDelay = 0
// #ifdef MP-WEIXIN
slotDelay = 300
// #endif

/**
 * Calls `report` with the visibility and the height of an element, first when the rows around it have rendered, then
 * whenever its visibility changes. If `isWanted` returns false, the element isn't observed. Returns a function that
 * checks `isWanted` and reports again. Call it after changes of the content, because the platform doesn't report an
 * element that is only hidden for a moment.
 */
export function observeVisibility(
  component: ComponentInternalInstance,
  selector: string,
  report: (isVisible: boolean, height: number) => void,
  isWanted = () => true,
) {
  // #ifdef H5
  if (!window.IntersectionObserver)
    return () => {}
  // #endif
  let observer: UniApp.IntersectionObserver | undefined

  async function observe() {
    await (slotDelay ? new Promise(resolve => setTimeout(resolve, slotDelay)) : nextTick())
    observer?.disconnect()
    if (component.isUnmounted || !isWanted())
      return
    // #ifdef MP-WEIXIN
    // uni-app's function would pass a copy of the component, which WeChat silently ignores. Without `initialRatio`, WeChat
    // doesn't report elements that are hidden from the start.
    observer = wx.createIntersectionObserver(getNativeComponent(component.proxy), { initialRatio: -1 })
    // #endif
    // #ifndef MP-WEIXIN
    observer = uni.createIntersectionObserver(component.proxy)
    // #endif
    observer.relativeToViewport().observe(selector, ({ intersectionRatio, boundingClientRect: { top, bottom } }) => {
      // Ignore hidden pages, whose elements have no height. The page will look the same when it is shown again.
      if (bottom > top)
        report(intersectionRatio > 0, bottom - top)
    })
  }

  onMounted(observe)
  onBeforeUnmount(() => observer?.disconnect())
  return observe
}

/**
 * Provides whether a sheet has been rendered since it was last opened. Mini programs create the content of a sheet before
 * that, and reuse it. On other platforms, the content only exists while the sheet is rendered, so this is always true.
 */
export function useSheetRendered(isOpen: () => boolean) {
  const isRendered = ref(true)
  // #ifdef MP-WEIXIN
  watch(isOpen, async (isOpenNow, wasOpen) => {
    // The content stays visible while the sheet closes.
    if (wasOpen)
      return
    isRendered.value = false
    await nextTick()
    isRendered.value = isOpenNow
  }, { immediate: true })
  // #endif
  return isRendered
}

/**
 * Wraps a function that scrolls, so that it also runs when the page is shown the next time. Hidden pages can't scroll.
 */
export function repeatOnShow(run: () => void) {
  let runsOnShow = false
  onShow(() => {
    if (runsOnShow)
      nextTick(run)
    runsOnShow = false
  })
  return () => {
    runsOnShow = true
    run()
  }
}

/**
 * Calls `run`, which scrolls, when the window's width changes, for example because the phone is unfolded or rotated.
 * Ignores the keyboard, which only changes the height.
 */
export function onWidthChange(run: () => void) {
  let width = uni.getSystemInfoSync().windowWidth
  const scroll = repeatOnShow(run)
  function handleResize({ size: { windowWidth } }: UniApp.WindowResizeResult) {
    if (windowWidth === width)
      return
    width = windowWidth
    scroll()
  }
  // WeCom doesn't support these functions.
  uni.onWindowResize?.(handleResize)
  onUnmounted(() => uni.offWindowResize?.(handleResize))
}

/** Queries the component's own page. By default, the phone app queries the current page, which may be another one. */
function createComponentQuery(component: ComponentInternalInstance | null) {
  const createQuery: (page?: unknown) => UniApp.SelectorQuery = uni.createSelectorQuery
  return createQuery(component?.root.proxy).in(component?.proxy)
}

/** Returns the position of an element in a component, and how far its content is scrolled. */
export function getBox(component: ComponentInternalInstance | null, selector: string) {
  return new Promise<{ top: number, left: number, right: number, bottom: number, scrollTop: number } | undefined>((resolve) => {
    createComponentQuery(component).select(selector).fields({ rect: true, scrollOffset: true }, (box) => {
      const { top, left = 0, right = 0, bottom = 0, scrollTop = 0 } = (box ?? {}) as UniApp.NodeInfo
      resolve(top === undefined ? undefined : { top, left, right, bottom, scrollTop })
    }).exec()
  })
}

/**
 * Whether an element is partly hidden by the edge of its horizontally scrolling container. Ignores rounding errors
 * below one pixel.
 */
export async function isCutOff(component: ComponentInternalInstance | null, containerSelector: string, selector: string) {
  const [container, box] = await Promise.all([getBox(component, containerSelector), getBox(component, selector)])
  return container !== undefined && box !== undefined && (box.left < container.left - 1 || box.right > container.right + 1)
}

/** Returns the distance from the top of a container to the top of each matching element. */
export function getOffsets(component: ComponentInternalInstance | null, containerSelector: string, selector: string) {
  return new Promise<number[]>((resolve) => {
    const query = createComponentQuery(component)
    query.select(containerSelector).boundingClientRect()
    query.selectAll(selector).boundingClientRect()
    query.exec(([container, boxes]: [UniApp.NodeInfo | null, UniApp.NodeInfo[] | null]) =>
      resolve((boxes ?? []).map(({ top = 0 }) => top - (container?.top ?? 0))))
  })
}
