/** Adds a property that Chrome before 73 and iOS before 12.2 lack. Not enumerable, so `for…in` loops skip it. */
function add(target: object, name: string, value: unknown) {
  if (!(name in target))
    Object.defineProperty(target, name, { value })
}

// #ifdef H5
add(window, 'globalThis', window)
// Replaces `dvh` in Chrome before 108 and iOS before 15.4. Otherwise, the browser's own bars would cover the buttons at
// the bottom of a page.
if (!CSS.supports('height', '100dvh')) {
  const setHeight = () => document.documentElement.style.setProperty('--screen-height', `${innerHeight}px`)
  setHeight()
  addEventListener('resize', setHeight)
}
// #endif
add(Object, 'fromEntries', (entries: Iterable<[string, unknown]>) =>
  [...entries].reduce((result, [name, value]) => Object.assign(result, { [name]: value }), {}))
add(Array.prototype, 'flat', function (this: unknown[]) { return ([] as unknown[]).concat(...this) })
add(Array.prototype, 'flatMap', function (this: unknown[], callback: (item: unknown, index: number) => unknown) {
  return this.map(callback).flat()
})
export {}
