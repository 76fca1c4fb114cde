/** Time in ms. Inputs delay the events of fast keystrokes by up to 100 ms, and by a bit more on slow phones. */
const maxInputDelay = 150

/** Time of the last input event, or 0 after a blur or confirm event. */
let lastInputAt = 0

/**
 * Returns handlers for the events of a text input. Use `onComplete` for blur and confirm events. Unlike input events,
 * these aren't delayed. Without them, a tap on "save" could submit an incomplete text.
 */
export function useTextInput(currentText: () => string, update: (text: string) => void) {
  let lastText = ''
  /** Whether the last event was a blur or confirm event, which contains the whole text. */
  let isComplete = false

  function report(text: string) {
    lastText = text
    update(text)
  }

  return {
    onFocus() {
      lastText = currentText()
      isComplete = false
    },
    onInput({ detail: { value } }: any) {
      // Ignore a delayed event if the blur event has already reported its text, because the page may have changed the
      // value in the meantime.
      if (isComplete && value === lastText)
        return
      isComplete = false
      lastInputAt = Date.now()
      report(value)
    },
    onComplete({ detail: { value } }: any) {
      isComplete = true
      lastInputAt = 0
      if (value !== lastText && value !== currentText())
        report(value)
    },
  }
}

/**
 * Waits for delayed input events, because tapping a button doesn't always blur the input. Returns undefined if none
 * are expected, which is the usual case.
 */
export function waitForInput() {
  return Date.now() - lastInputAt < maxInputDelay ? new Promise<void>(resolve => setTimeout(resolve, maxInputDelay)) : undefined
}
