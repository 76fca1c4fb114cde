/** Runs `fn` once, `wait` ms after the last call of a burst. */
export function debounce<A extends unknown[]>(fn: (...args: A) => unknown, wait = 200) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: A) => {
    clearTimeout(timer)
    timer = setTimeout(() => fn(...args), wait)
  }
}

/** Runs the first call at once and drops those that come within `wait` ms; with `trailing` the last of them runs late. */
export function throttle<A extends unknown[]>(fn: (...args: A) => unknown, wait = 200, trailing = false) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let last = -Infinity
  return (...args: A) => {
    const now = Date.now()
    const run = () => {
      last = now
      fn(...args)
    }
    // The distance, because a clock that was set back must not lock a button.
    if (Math.abs(now - last) >= wait)
      return run()
    if (trailing) {
      clearTimeout(timer)
      timer = setTimeout(run, wait)
    }
  }
}

/** Rejects when `promise` takes longer than `wait` ms; what it started goes on, but nobody waits for it. */
export function within<T>(wait: number, promise: Promise<T>) {
  let timer: ReturnType<typeof setTimeout>
  const late = new Promise<never>((_, reject) => { timer = setTimeout(() => reject(new Error('timeout')), wait) })
  return Promise.race([promise, late]).finally(() => clearTimeout(timer))
}
