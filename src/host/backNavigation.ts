import { onBackPress } from '@dcloudio/uni-app'
import { onUnmounted, watch } from 'vue'
import { canGoBackInBrowser } from './route'

/**
 * Something that covers a page, such as a sheet, or blocks it while a request is sent. Back navigation closes the
 * topmost layer and keeps the page open.
 */
interface Layer {
  page: any
  isOpen: () => unknown
  close: () => void
}

let layers: Layer[] = []
const getCurrentPage = () => getCurrentPages().slice(-1)[0]

/** Time when back navigation last closed a layer. */
let blockedAt = 0
/** Back navigation is ignored until this time, see `useBackButton`. */
let ignoredUntil = 0

/**
 * Returns the topmost open layer of the current page. If there is none, but back navigation is ignored, returns a layer
 * that does nothing.
 */
function findTopLayer() {
  const layer = layers.filter(({ page, isOpen }) => page === getCurrentPage() && isOpen()).pop()
  return layer ?? (Date.now() < ignoredUntil ? { close() {} } : undefined)
}

export function closeLayer(layer: Pick<Layer, 'close'>) {
  blockedAt = Date.now()
  layer.close()
}

/** Adds a layer to the current page. Returns a function that removes it. */
export function addLayer(isOpen: () => unknown, close: () => void) {
  const page = getCurrentPage()
  const layer: Layer = { page, isOpen, close }
  layers = [...layers.filter(({ isOpen }) => isOpen()), layer]
  updateSwipeGesture(page)
  return () => {
    layers = layers.filter(other => other !== layer)
    updateSwipeGesture(page)
  }
}

/**
 * On iPhones, the swipe gesture closes a page without calling `onBackPress`, so it is disabled while the page has a
 * layer. The first page of each tab has no swipe gesture.
 */
function updateSwipeGesture(page: any) {
  // #ifdef APP-PLUS
  if (getCurrentPages().indexOf(page) > 0)
    page.$getAppWebview()?.setStyle({ popGesture: layers.some(layer => layer.page === page) ? 'none' : 'close' })
  // #endif
}

// #ifdef H5
/**
 * Adds a layer that fills the screen. On the first page, back navigation would leave the app instead of closing the
 * layer. A copy of the page's history entry prevents that. Later, back navigation skips the original.
 */
export function addFullScreenLayer(isOpen: () => unknown, close: () => void) {
  addLayer(isOpen, close)
  const { state } = history
  if (getCurrentPages().length === 1 && !canGoBackInBrowser() && !state?.isCopy) {
    history.replaceState({ ...state, hasCopy: true }, '')
    history.pushState({ ...state, hasCopy: false, isCopy: true }, '')
  }
}

/** Covers the page with an empty black element and returns it. Back navigation calls `close`, which has to remove it. */
export function openOverlay(close: () => void) {
  const overlay = document.body.appendChild(document.createElement('div'))
  overlay.style.cssText = 'position: fixed; top: 0; left: 0; z-index: 200000; width: 100%; height: 100%; background: #000'
  addFullScreenLayer(() => overlay.isConnected, close)
  return overlay
}
// #endif

/** Adds a layer while `isOpen` returns true. Not in mini programs, because WeChat doesn't report back navigation. */
export function useBackHandler(isOpen: () => unknown, close: () => void) {
  // #ifndef MP-WEIXIN
  let removeLayer = () => {}
  watch(() => Boolean(isOpen()), (open) => {
    removeLayer()
    removeLayer = open ? addLayer(isOpen, close) : () => {}
  }, { immediate: true })
  onUnmounted(() => removeLayer())
  // #endif
}

/** Whether the app itself navigates back, for example after saving. Layers don't prevent that. */
let skipsLayers = false
export function skipLayers() { skipsLayers = true }

/**
 * Returns the layer that the browser's back navigation closes, or undefined if it closes the page. Call it once per
 * navigation, because it resets `skipsLayers`.
 */
export function getBlockingLayer() {
  const layer = skipsLayers ? undefined : findTopLayer()
  skipsLayers = false
  return layer
}

/** Handles the back buttons of Android and of the framework's title bar. The root component calls it once per page. */
export function useBackButton() {
  // #ifndef MP-WEIXIN
  onBackPress(({ from }) => {
    const layer = findTopLayer()
    skipsLayers = from !== 'backbutton'
    // While a request is sent, the back button is blocked, and users press it again. If the response closes the page
    // just then, the next press must not close the page below as well.
    if (skipsLayers)
      ignoredUntil = Date.now() - blockedAt < 2000 ? Date.now() + 1000 : 0
    if (skipsLayers || !layer)
      return false
    closeLayer(layer)
    return true
  })
  // #endif
}
