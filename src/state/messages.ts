import { closeMessage, showMessage } from '@/host/message'
import { dialog, dialogState } from './dialog'
import { running } from './running'

/** A line of text over whatever page is on top. It shows when the promise resolves and `then` runs, so the page may leave at once. */
export const showFormError = (text?: string, then?: () => void) => plainToast(text, 'none', then)

export const showSuccess = (text: string, then?: () => void) => plainToast(text, 'success', then)

let lastToast = ''
/** When somebody was last told how their own step has ended. */
let endedAt = 0

/** For what a page misses that nobody has tapped for: it does not take the place of "提交成功". The page says what it misses, too. */
export async function mention(text?: string) {
  if (Math.abs(Date.now() - endedAt) > 2500)
    await showFormError(text)
}

function plainToast(text = '', icon: 'none' | 'success', then?: () => void) {
  lastToast = text
  if (icon === 'success' || running.length)
    endedAt = Date.now()
  return new Promise<void>((resolve) => {
    showMessage(String(text), icon, () => {
      then?.()
      resolve()
    })
  })
}

let errorShowMsg = ''

/** A message that must be acknowledged; `then` runs when it is, so a tap beside such a message does not close it. */
export function showError(text = '', then?: () => void) {
  if (errorShowMsg === text && text)
    return
  errorShowMsg = text
  dialog({ title: '友情提示', content: text, closeOnClickOverlay: !then })
    .then(then, reason => console.log(reason.message))
    .finally(() => {
      if (errorShowMsg === text)
        errorShowMsg = ''
    })
}

/**
 * A failing server or line, or an ended sign-in, breaks many requests at once, and the person reads of it once: these two tell of it,
 * and the alert takes the place of the toast, but never of another dialog, which waits to be read or answered.
 */
const troubles = new Set<string>()

export async function toastTrouble(text: string, then?: () => void) {
  troubles.add(text)
  if (troubles.has(errorShowMsg))
    then?.()
  else
    await showFormError(text, then)
}

export function alertTrouble(text: string, then?: () => void) {
  if (dialogState.show && errorShowMsg !== text) {
    toastTrouble(text, then)
    return
  }
  if (troubles.has(lastToast))
    closeMessage()
  troubles.add(text)
  showError(text, then)
}
