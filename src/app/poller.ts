/** Runs at once and then in steps; starting it again leaves one timer. */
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
