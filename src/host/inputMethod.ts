// #ifdef H5
// On computers, Enter inserts the letters that the user has typed into a Chinese input method. The framework would also
// end the input. Phones report all keys like those of an input method.
if (matchMedia('(pointer: fine)').matches) {
  let isInputMethodKey = false
  addEventListener('keydown', ({ keyCode }) => { isInputMethodKey = keyCode === 229 }, true)
  addEventListener('keyup', event => isInputMethodKey && event.key === 'Enter' && event.stopPropagation(), true)
}
// #endif
export {}
