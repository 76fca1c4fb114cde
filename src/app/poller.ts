/** Calls `run` on `start`, and then every `interval` ms until `stop`. Calling `start` again restarts the timer. */
export function createPoller(interval: number, run: () => void) {
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  return {
    stop,
    start() {
      stop()
      timer = setInterval(run, interval)
      run()
    },
  }
}
