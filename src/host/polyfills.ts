/** Adds a property that Chrome before 73 and iOS before 12.2 lack. Not enumerable, so `for…in` loops skip it. */
function add(to: object, name: string, value: unknown) {
  if (!(name in to))
    Object.defineProperty(to, name, { value })
}

// #ifdef H5
add(window, 'globalThis', window)
// #endif
add(Object, 'fromEntries', (entries: Iterable<[string, unknown]>) => [...entries].reduce((made, [name, value]) => Object.assign(made, { [name]: value }), {}))
add(Array.prototype, 'flat', function (this: unknown[]) { return ([] as unknown[]).concat(...this) })
add(Array.prototype, 'flatMap', function (this: unknown[], change: (item: unknown, at: number) => unknown) { return this.map(change).flat() })
export {}
