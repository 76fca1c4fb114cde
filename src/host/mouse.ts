// #ifdef H5
// Lets users drag horizontal scroll areas and sign with a mouse, as with a finger on a phone.
let start = { clientX: 0, clientY: 0 }
let scrollArea: Element | undefined
let canvas: Element | null

/** Sends the mouse position to the signature canvas, which only listens to touch events. */
function dispatchTouch(type: 'touchstart' | 'touchmove', { clientX, clientY, pageX, pageY }: MouseEvent) {
  canvas?.dispatchEvent(Object.assign(new Event(type), { touches: [{ target: canvas, clientX, clientY, pageX, pageY }], changedTouches: [] }))
}

addEventListener('mousedown', (event) => {
  start = event
  scrollArea = event.composedPath().find((part): part is Element =>
    part instanceof Element && part.scrollWidth > part.clientWidth && getComputedStyle(part).overflowX === 'auto')
  canvas = (event.target as Element).closest('uni-canvas')
  dispatchTouch('touchstart', event)
}, true)

addEventListener('mousemove', (event) => {
  if (event.buttons !== 1)
    return
  scrollArea?.scrollBy(-event.movementX, 0)
  dispatchTouch('touchmove', event)
}, true)

// Dragging with a mouse ends with a click, unlike dragging with a finger. The click would reset a picker column or
// press a dragged button.
addEventListener('click', (event) => {
  // Clicks by keyboard or script have no position.
  if (event.isTrusted && event.detail && Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) > 20)
    event.stopPropagation()
}, true)
// #endif
export {}
