import { onBackPress } from '@dcloudio/uni-app'
import { onUnmounted, watch } from 'vue'

interface Layer {
  /** How many pages were open: a layer of a covered page does not hold the way back. */
  depth: number
  place: number
  close: () => void
}

const layers: Layer[] = []
const topLayer = () => layers.filter(({ depth }) => depth === getCurrentPages().length).pop()

/** The program itself goes back, as after saving: nothing may hold it. */
let leaving = false

// #ifdef H5
const placeOf = (state: any): number => state?.position ?? 0
let returning = false

// Before the router hears of it the browser is sent forward again, so that the page stays as it is.
window.addEventListener('popstate', (event) => {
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

/** While something lies open over the page, the person's way back closes it and keeps the page. WeChat tells mini programs nothing of it. */
export function useBackAction(isOpen: () => boolean | undefined, close: () => void) {
  // #ifndef MP-WEIXIN
  const layer: Layer = { depth: 0, place: 0, close }
  const drop = () => layers.includes(layer) && layers.splice(layers.indexOf(layer), 1)
  watch(isOpen, (open) => {
    drop()
    if (!open)
      return
    layer.depth = getCurrentPages().length
    // #ifdef H5
    layer.place = placeOf(history.state)
    // #endif
    layers.push(layer)
  }, { immediate: true })
  onUnmounted(drop)
  onBackPress(({ from }) => {
    if (topLayer() !== layer)
      return false
    leaving = from !== 'backbutton'
    if (!leaving)
      close()
    return !leaving
  })
  // #endif
}
