import { withTimeout } from '@/utils/timing'

let requestCount = 0

/** Sends a JSONP request, for services that browsers can't access otherwise. */
export function requestJsonp(url: string, query: Record<string, string>) {
  const callback = `jsonpCallback${++requestCount}`
  const script = document.createElement('script')
  const response = new Promise<unknown>((resolve, reject) => {
    const functions = window as unknown as Record<string, unknown>
    functions[callback] = resolve
    // Runs after errors and after every response. After a response, `reject` has no effect, because the promise is
    // already resolved. Cleaning up at the timeout would be too early, because a late response still calls the
    // callback.
    script.onload = script.onerror = () => {
      reject(new Error(`No response: ${url}`))
      delete functions[callback]
      script.remove()
    }
  })
  script.src = `${url}?${new URLSearchParams({ ...query, output: 'jsonp', callback })}`
  document.head.append(script)
  return withTimeout(10_000, response)
}
