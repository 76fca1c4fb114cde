import { within } from '@/utils/timing'

let asked = 0

/** Asks a service that shows browsers its answers only in a script, which hands them to the function it is told. */
export function scriptAnswer(url: string, query: Record<string, string>) {
  const callback = `scriptAnswer${++asked}`
  const script = document.createElement('script')
  const answer = new Promise<unknown>((resolve, reject) => {
    const functions = window as unknown as Record<string, unknown>
    functions[callback] = resolve
    // Both come after an answer, also after one for which nobody waits any more.
    script.onload = script.onerror = () => {
      reject(new Error(`No answer: ${url}`))
      delete functions[callback]
      script.remove()
    }
  })
  script.src = `${url}?${new URLSearchParams({ ...query, output: 'jsonp', callback })}`
  document.head.append(script)
  return within(10_000, answer)
}
