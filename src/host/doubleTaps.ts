// #ifdef H5
/** Time in ms in which a second tap belongs to a double tap. */
const doubleTapTime = 350

/** Time of the touch that causes the next click. 0 if the user has a mouse. */
let touchTime = 0
let firstTap = { target: document as Node, x: 0, y: 0, time: 0 }

/**
 * Many people double-tap everything. If the first tap opens a page, closes a sheet or removes a row, the second one must
 * not hit what is then at its position, for example a button that submits something.
 */
function ignoreSecondTap(event: MouseEvent) {
  const { type, detail, clientX: x, clientY: y } = event
  const target = event.target as Node
  const time = touchTime || event.timeStamp
  // With a mouse, `detail` is the number of clicks. On phones, it is always 1.
  const isSecondTap = (touchTime || detail > 1) && time - firstTap.time < doubleTapTime && Math.hypot(x - firstTap.x, y - firstTap.y) < 30
  if (isSecondTap && !firstTap.target.contains(target) && !target.contains(firstTap.target)) {
    event.preventDefault()
    event.stopPropagation()
  }
  // Clicks by keyboard or script have no position.
  else if (type === 'click' && detail) {
    firstTap = { target, x, y, time }
  }
  if (type === 'click')
    touchTime = 0
}

addEventListener('touchstart', ({ timeStamp }) => { touchTime = timeStamp }, true)
// Ignores `mousedown`, too, because it moves the focus.
addEventListener('mousedown', ignoreSecondTap, true)
addEventListener('click', ignoreSecondTap, true)
// #endif
export {}
