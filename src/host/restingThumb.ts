// The pages of the phone app run this file, too. See `phonePagePatches` in tools/packagePatches.ts.
// #ifdef H5
/**
 * Hides touches outside the touched control, such as that of the thumb that holds the phone. Otherwise, picker columns
 * and swipers would ignore the finger, and the signature canvas would also get the position of the thumb.
 */
function hideOtherTouches(event: TouchEvent) {
  const control = (event.target as Element).closest('uni-canvas, uni-picker-view-column, uni-swiper')
  if (control)
    Object.defineProperty(event, 'touches', { value: Array.from(event.touches).filter(({ target }) => control.contains(target as Element)) })
}

addEventListener('touchstart', hideOtherTouches, true)
addEventListener('touchmove', hideOtherTouches, true)
addEventListener('touchend', hideOtherTouches, true)
// #endif
export {}
