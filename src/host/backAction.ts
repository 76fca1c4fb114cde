import { onBackPress } from '@dcloudio/uni-app'
import { onUnmounted, watch } from 'vue'

/** What lies over a page, or holds it while something is sent: the way back is for the topmost one, and the page stays. */
interface Layer {
  page: any
  isOpen: () => unknown
  close: () => void
}

let layers: Layer[] = []
const pageOnTop = () => getCurrentPages().slice(-1)[0]

/** When somebody has last gone back without leaving their page, and until when further tries spare the one below. */
let heldAt = 0
let sparedUntil = 0
function topLayer() {
  const layer = layers.filter(({ page, isOpen }) => page === pageOnTop() && isOpen()).pop()
  return layer ?? (Date.now() < sparedUntil ? { close() {} } : undefined)
}

export function closeLayer(layer: Pick<Layer, 'close'>) {
  heldAt = Date.now()
  layer.close()
}

/** For what opens over the page on top. What it returns is called when that has closed. */
export function cover(isOpen: () => unknown, close: () => void) {
  const page = pageOnTop()
  const layer: Layer = { page, isOpen, close }
  layers = [...layers.filter(({ isOpen }) => isOpen()), layer]
  switchSwipe(page)
  return () => {
    layers = layers.filter(other => other !== layer)
    switchSwipe(page)
  }
}

/** An iPhone's swipe closes a page without asking it, so it is off while anything lies there. The first page has none. */
function switchSwipe(page: any) {
  // #ifdef APP-PLUS
  if (page !== getCurrentPages()[0])
    page.$getAppWebview()?.setStyle({ popGesture: layers.some(layer => layer.page === page) ? 'none' : 'close' })
  // #endif
}

/** The same for a part of a page, each time that it opens. WeChat tells mini programs nothing of the way back. */
export function useBackAction(isOpen: () => unknown, close: () => void) {
  // #ifndef MP-WEIXIN
  let uncover = () => {}
  watch(() => Boolean(isOpen()), (open) => {
    uncover()
    uncover = open ? cover(isOpen, close) : () => {}
  }, { immediate: true })
  onUnmounted(() => uncover())
  // #endif
}

/** The program itself goes back, as after saving: nothing may hold it. */
let isLeaving = false
export function leave() { isLeaving = true }

/** What a browser's way back is for, if not for the page. */
export function holdingLayer() {
  const layer = isLeaving ? undefined : topLayer()
  isLeaving = false
  return layer
}

/** Stands once around every page: title bars and Android's key ask here. */
export function useWayBack() {
  // #ifndef MP-WEIXIN
  onBackPress(({ from }) => {
    const layer = topLayer()
    isLeaving = from !== 'backbutton'
    // Whoever is held while something is sent tries again, and means the page that its answer has just closed.
    if (isLeaving)
      sparedUntil = Date.now() - heldAt < 2000 ? Date.now() + 1000 : 0
    if (isLeaving || !layer)
      return false
    closeLayer(layer)
    return true
  })
  // #endif
}
