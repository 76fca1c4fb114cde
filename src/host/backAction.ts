import { onBackPress } from '@dcloudio/uni-app'
import { onUnmounted, watch } from 'vue'

interface Layer {
  /** How many pages were open: a layer of a covered page does not hold the way back. */
  depth: number
  place: number
  isOpen: () => unknown
  close: () => void
}

let layers: Layer[] = []
const topLayer = () => layers.filter(({ depth, isOpen }) => depth === getCurrentPages().length && isOpen()).pop()

/** For what opens over the page on top: the person's way back closes it and keeps the page. */
export function cover(isOpen: () => unknown, close: () => void) {
  const layer: Layer = { depth: getCurrentPages().length, place: 0, isOpen, close }
  // #ifdef H5
  layer.place = placeOf(history.state)
  // #endif
  layers = [...layers.filter(({ isOpen }) => isOpen()), layer]
  return layer
}

/** The program itself goes back, as after saving: nothing may hold it. */
let leaving = false

// #ifdef H5
const placeOf = (state: any): number => state?.position ?? 0
let returning = false

// Before the router hears of it the browser is sent forward again, so that the page stays as it is. Tests of logic have no browser.
globalThis.addEventListener?.('popstate', (event) => {
  const layer = leaving ? undefined : topLayer()
  leaving = false
  // An entry that is new, as after a tapped link, has no state yet.
  if (!returning && !(layer && event.state))
    return
  event.stopImmediatePropagation()
  returning = !returning
  if (returning) {
    // A page that a link opened counts as being in the place of the one before it.
    history.go(layer!.place - placeOf(event.state) || 1)
    layer!.close()
  }
}, true)
// #endif

/** The same for a part of a page, each time that it opens. WeChat tells mini programs nothing of the way back. */
export function useBackAction(isOpen: () => unknown, close: () => void) {
  // #ifndef MP-WEIXIN
  let layer: Layer | undefined
  watch(isOpen, (open) => { layer = open ? cover(isOpen, close) : undefined }, { immediate: true })
  onUnmounted(() => { layers = layers.filter(other => other !== layer) })
  onBackPress(({ from }) => {
    const top = topLayer()
    leaving = from !== 'backbutton' && Boolean(top)
    if (leaving || !top || top !== layer)
      return false
    close()
    return true
  })
  // #endif
}
