/** Delays `fn` until there has been no further call for `wait` ms. */
export function debounce<A extends unknown[]>(fn: (...args: A) => unknown, wait = 200) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: A) => {
    clearTimeout(timer)
    timer = setTimeout(() => fn(...args), wait)
  }
}

/**
 * Runs the first call immediately and ignores others within `wait` ms. With `trailing`, the last ignored call runs
 * `wait` ms later.
 */
export function throttle<A extends unknown[]>(fn: (...args: A) => unknown, wait = 200, trailing = false) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let lastRun = -Infinity
  return (...args: A) => {
    const now = Date.now()
    const run = () => {
      lastRun = now
      fn(...args)
    }
    // Absolute value, because the phone's clock may have been set back.
    if (Math.abs(now - lastRun) >= wait)
      return run()
    if (trailing) {
      clearTimeout(timer)
      timer = setTimeout(run, wait)
    }
  }
}

/** Ignores the second tap of a double tap on the same option, which would undo the first one. */
export function ignoreSecondTap<T = void>(toggle: (option: T) => unknown) {
  let tapped: T
  let tappedAt = -Infinity
  return (option: T) => {
    if (option === tapped && Math.abs(Date.now() - tappedAt) < 350)
      return
    tapped = option
    tappedAt = Date.now()
    toggle(option)
  }
}

/**
 * Wraps a function that loads something, so that calls with the same key share one request. When it has finished, the next
 * call sends another one.
 */
export function shareRequest<A extends unknown[], T>(load: (...args: A) => Promise<T>, getKey: (...args: A) => unknown = () => '') {
  const pending = new Map<unknown, Promise<T>>()
  return (...args: A) => {
    const key = getKey(...args)
    if (!pending.has(key))
      pending.set(key, load(...args).finally(() => pending.delete(key)))
    return pending.get(key)!
  }
}

/** Rejects if `promise` takes longer than `wait` ms. This doesn't cancel the operation itself. */
export function withTimeout<T>(wait: number, promise: Promise<T>) {
  let timer: ReturnType<typeof setTimeout>
  const timeout = new Promise<never>((_, reject) => { timer = setTimeout(() => reject(new Error('timeout')), wait) })
  return Promise.race([promise, timeout]).finally(() => clearTimeout(timer))
}
