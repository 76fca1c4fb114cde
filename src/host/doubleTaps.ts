// The pages of the phone app run this file, too. See `phonePagePatches` in tools/packagePatches.ts.
// #ifdef H5
/** Time of the touch that causes the next click. 0 if the user has a mouse. */
let touchTime = 0
let firstTap = { target: document as Node, x: 0, y: 0, time: 0 }
let isIgnored = false

/** Time when the keyboard last opened. It pushes the buttons at the bottom over the fields that the user saw there. */
let keyboardTime = -Infinity
let height = innerHeight
addEventListener('resize', ({ timeStamp }) => {
  // The browser's own bars are lower than a keyboard.
  if (innerHeight < height - 150)
    keyboardTime = timeStamp
  height = innerHeight
})

addEventListener('touchstart', ({ timeStamp }) => { touchTime = timeStamp }, true)

/**
 * Many people double-tap everything. If the first tap opens a page, closes a sheet or removes a row, the second one must
 * not hit what is then at its position, for example a button that submits something.
 */
addEventListener('mousedown', (event) => {
  const { detail, clientX: x, clientY: y } = event
  const target = event.target as Element
  const time = touchTime || event.timeStamp
  // With a mouse, `detail` is the number of clicks. On phones, it is always 1.
  const isSecondTap = (touchTime ? time - firstTap.time < 350 : detail > 1 && time - firstTap.time < 500)
    && Math.hypot(x - firstTap.x, y - firstTap.y) < 30
  // A click on a picker column moves its rows, so the next click hits another row.
  const control = target.closest('uni-picker-view') ?? target
  const hasKeyboardMoved = touchTime > 0 && event.timeStamp - keyboardTime < 400
  isIgnored = (isSecondTap && !firstTap.target.contains(target) && !control.contains(firstTap.target))
    // Text fields stay usable, so that users who have tapped the wrong one can correct that.
    || (hasKeyboardMoved && !target.closest('uni-input, uni-textarea'))
  // Otherwise the press would move the focus.
  if (isIgnored)
    event.preventDefault()
  else
    firstTap = { target, x, y, time }
}, true)

addEventListener('click', (event) => {
  // Clicks by keyboard or script have no `detail`.
  if (isIgnored && event.detail) {
    event.preventDefault()
    event.stopPropagation()
  }
  touchTime = 0
}, true)
// #endif
export {}
