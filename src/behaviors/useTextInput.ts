/** Inputs delay the events of fast keystrokes by up to 100 ms, and by a bit more on slow phones. */
const maxInputDelay = 150

/** Time of the last input event in a field that still has the focus. */
let lastInputAt = 0

/**
 * Handles the events of a text input. Input events for fast keystrokes are delayed, so a tap on "save" could be
 * handled before them. Blur and confirm events aren't delayed and contain the whole text.
 */
export function useTextInput(currentText: () => string, update: (text: string) => void) {
  let lastText = ''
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
      // value since.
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
