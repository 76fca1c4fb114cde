// #ifdef H5
// If the user leaves a page during a smooth scroll, the browser never emits `transitionend`. The framework waits for
// it and would block further scrolling.
document.addEventListener('transitionrun', ({ target }) => {
  if (!(target instanceof HTMLElement && target.classList.contains('uni-scroll-view-content')))
    return
  // The framework's transition takes 300 ms.
  setTimeout(() => {
    // The framework moves hidden pages to a detached element. Closed pages have no parent.
    if (target.closest('uni-page')?.parentNode)
      target.dispatchEvent(new Event('transitionend'))
  }, 400)
})
// #endif
export {}
