/** What a page tells the one below it, which finds it when it shows again. */
const marks = new WeakMap<object, Set<string>>()

const pageAt = (depth: number) => getCurrentPages().slice(-depth)[0] as unknown as object | undefined

export function markPageBelow(mark: 'isRefresh' | 'auditRefresh') {
  const below = getCurrentPages().length > 1 ? pageAt(2) : undefined
  if (below)
    marks.set(below, new Set(marks.get(below)).add(mark))
}

/** Whether the page on top was marked since it asked last. */
export function takeMark(mark: 'isRefresh' | 'auditRefresh') {
  const page = pageAt(1)
  return Boolean(page && marks.get(page)?.delete(mark))
}
