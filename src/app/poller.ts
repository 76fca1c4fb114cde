/** Calls `run` on `start`, and then every `every` ms until `stop`. Starting it again restarts the timer. */
export function poller(every: number, run: () => void) {
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  return {
    stop,
    start() {
      stop()
      timer = setInterval(run, every)
      run()
    },
  }
}
