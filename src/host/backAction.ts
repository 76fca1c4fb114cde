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

function closeLayer(layer: Pick<Layer, 'close'>) {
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

/** To the page from which somebody has come, where the framework has none below, as after a reload. */
export function goToPast() {
  // #ifdef H5
  isLeaving = true
  history.back()
  // #endif
}

// #ifdef H5
/** A browser tells of its way back when it has left the page already. While it is sent forward again, no page opens or closes. */
let returning: Promise<void> | undefined
let arrive = () => {}

/** How far the browser is from the page that is shown: the router is not told of what is held. */
export const wayTo = (state: any) => (getApp() as any).$router.options.history.state.position - (state?.position ?? 0)

function sendForward(steps: number) {
  const own = returning = new Promise<void>((resolve) => {
    arrive = () => {
      returning = returning === own ? undefined : returning
      resolve()
    }
  })
  history.go(steps)
  // For the case that there was nothing to go to.
  setTimeout(arrive, 1000)
}

// Tests of logic have no browser.
globalThis.addEventListener?.('popstate', (event) => {
  const layer = isLeaving ? undefined : topLayer()
  isLeaving = false
  // An entry that is new, as after a tapped link, has no state yet.
  if (!event.state || !(returning || layer))
    return
  event.stopImmediatePropagation()
  const steps = wayTo(event.state)
  if (!returning) {
    // A page that a link opened counts as being in the place of the one before it.
    sendForward(steps || 1)
    closeLayer(layer!)
  }
  else if (steps) {
    // Somebody has gone back again meanwhile.
    history.go(steps)
  }
  else {
    arrive()
  }
}, true)
// #endif

/** Comes after all other interceptors: behind one that answers with a promise, the framework hands nothing on. */
export function waitForReturn() {
  // #ifdef H5
  for (const api of ['navigateTo', 'redirectTo', 'navigateBack', 'reLaunch', 'switchTab'])
    uni.addInterceptor(api, { invoke: options => returning?.then(() => options) })
  // #endif
}
