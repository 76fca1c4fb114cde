/** How long an input may keep fast keys to itself (100 ms), and some time for a busy phone. */
const lateness = 150

/** When keys were last reported by an input that still has the cursor. */
let reportedAt = 0

/**
 * Takes what is typed into one input. Fast keys are reported late, so that a tap on "save" would overtake them. Leaving
 * the input and the keyboard's own button, both `finish`, come in time and carry the whole text.
 */
export function useTyping(shown: () => string, take: (text: string) => void) {
  let told = ''
  let isWhole = false

  function tell(text: string) {
    told = text
    take(text)
  }

  return {
    start() {
      told = shown()
      isWhole = false
    },
    hear({ detail: { value } }: any) {
      // The report of what was told as a whole already. The page may have changed it since.
      if (isWhole && value === told)
        return
      isWhole = false
      reportedAt = Date.now()
      tell(value)
    },
    finish({ detail: { value } }: any) {
      isWhole = true
      reportedAt = 0
      if (value !== told && value !== shown())
        tell(value)
    },
  }
}

/** For a tap that leaves the cursor where it is: ends when all keys are reported. There is mostly nothing to wait for. */
export function lateKeys() {
  return Date.now() - reportedAt < lateness ? new Promise<void>(resolve => setTimeout(resolve, lateness)) : undefined
}
