// #ifdef H5
// What fingers do on a phone, a mouse does on a computer.
let start = { clientX: 0, clientY: 0 }
let strip: Element | undefined
let canvas: Element | null

/** Signatures follow touches. */
function draw(type: 'touchstart' | 'touchmove', { clientX, clientY, pageX, pageY }: MouseEvent) {
  canvas?.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX, clientY, pageX, pageY }], changedTouches: [] }))
}

addEventListener('mousedown', (event) => {
  start = event
  strip = event.composedPath().find((part): part is Element => part instanceof Element && part.scrollWidth > part.clientWidth && getComputedStyle(part).overflowX === 'auto')
  canvas = (event.target as Element).closest('uni-canvas')
  draw('touchstart', event)
}, true)

addEventListener('mousemove', (event) => {
  if (event.buttons !== 1)
    return
  strip?.scrollBy(-event.movementX, 0)
  draw('touchmove', event)
}, true)

// A drag of a mouse ends with a click, one of a finger does not: it would turn a wheel back, or press what has only been moved.
addEventListener('click', (event) => {
  // Those of the keyboard and of scripts have no place.
  if (event.isTrusted && event.detail && Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) > 20)
    event.stopPropagation()
}, true)
// #endif
export {}
