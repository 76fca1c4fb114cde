interface TapEvent {
  type: string
  /** Time in ms since the page was opened. */
  timeStamp: number
  /** Taps on a map have no `x` and `y`. */
  detail?: { x?: number, y?: number }
}

let firstTap = { x: Number.NaN, y: Number.NaN, time: 0, timeStamp: 0, page: {}, handlers: [] as unknown[] }

/**
 * Whether to ignore a tap in WeChat, for the same reason as in doubleTaps.ts. The patched framework calls this before each
 * handler. Scripts can't access elements there, so this compares the handlers.
 */
export function isSecondTap({ type, timeStamp, detail }: TapEvent, handler: unknown) {
  if (type !== 'tap')
    return false
  const { x = Number.NaN, y = Number.NaN } = detail ?? {}
  const time = Date.now()
  const [page] = getCurrentPages().slice(-1)
  const isSamePage = page === firstTap.page
  // On slow phones, handlers run late, so `timeStamp` is more exact.
  const elapsed = Math.abs(isSamePage ? timeStamp - firstTap.timeStamp : time - firstTap.time)
  // The same tap has bubbled to the next handler.
  if (isSamePage && elapsed < 50)
    firstTap.handlers.push(handler)
  else if (elapsed < 350 && Math.hypot(x - firstTap.x, y - firstTap.y) < 30 && !(isSamePage && firstTap.handlers.includes(handler)))
    return true
  else
    firstTap = { x, y, time, timeStamp, page, handlers: [handler] }
  return false
}
