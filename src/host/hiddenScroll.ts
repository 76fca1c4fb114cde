// #ifdef H5
// A page that is left while a part of it still glides to its place never hears the end of that, and the part could not be scrolled any more.
document.addEventListener('transitionrun', ({ target }) => {
  if (!(target instanceof HTMLElement && target.classList.contains('uni-scroll-view-content')))
    return
  setTimeout(() => {
    // Pages that are left lie in a box of the framework, outside the document; those that have closed lie nowhere.
    if (target.closest('uni-page')?.parentNode)
      target.dispatchEvent(new Event('transitionend'))
  }, 400)
})
// #endif
export {}
