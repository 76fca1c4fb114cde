import { closeMessage, showMessage } from '@/host/message'
import { dialog, dialogState } from './dialog'
import { pendingActions } from './pendingActions'

/** Longer messages disappear before users have read them, and WeChat cuts them off. */
const maxToastLength = 30

/**
 * Shows a message without an icon on the current page, not only for errors. Resolves and calls `then` as soon as the
 * message is visible, so that the page can close immediately. Users have to confirm long messages.
 */
export async function showFormError(text = '', then?: () => void) {
  // An alert replaces an open dialog. Only show it if the dialog closes anyway, because the user has confirmed it.
  if (String(text).length <= maxToastLength || (dialogState.show && (dialogState.retry || !dialogState.loading)))
    return showToast(text, 'none', then)
  showError(text)
  then?.()
}

export const showSuccess = (text: string, then?: () => void) => showToast(text, 'success', then)

let lastToast = ''
/** Time of the last message about the result of a user action. */
let lastResultAt = 0

/**
 * Shows an error of a request that the user hasn't triggered. Skipped right after a result such as "提交成功", which it
 * would replace; the page shows its own error state anyway.
 */
export async function showBackgroundError(text?: string) {
  if (Math.abs(Date.now() - lastResultAt) > 2500)
    await showToast(text, 'none')
}

function showToast(text = '', icon: 'none' | 'success', then?: () => void) {
  lastToast = text
  if (icon === 'success' || pendingActions.length)
    lastResultAt = Date.now()
  return new Promise<void>((resolve) => {
    showMessage(String(text), icon, () => {
      then?.()
      resolve()
    })
  })
}

let openAlertText = ''

/**
 * Shows an alert, unless one with the same text is open. `then` runs when the user confirms. If it is set, a tap
 * outside doesn't close the alert.
 */
export function showError(text = '', then?: () => void) {
  if (openAlertText === text && text)
    return
  openAlertText = text
  dialog({ title: '友情提示', content: text, closeOnClickOverlay: !then, onConfirm: then })
    .catch(reason => console.log(reason.message))
    .finally(() => {
      if (openAlertText === text)
        openAlertText = ''
    })
}

/**
 * Texts of errors that make many requests fail at once, such as a lost connection or an expired session. The two
 * functions below only show one of them at a time: no toast while there is an alert, and an alert replaces the toast.
 * If another dialog is open, they show a toast instead of an alert.
 */
const globalErrors = new Set<string>()

export async function toastGlobalError(text: string, then?: () => void) {
  globalErrors.add(text)
  if (globalErrors.has(openAlertText))
    then?.()
  else
    await showFormError(text, then)
}

export function alertGlobalError(text: string, then?: () => void) {
  if (dialogState.show && openAlertText !== text) {
    toastGlobalError(text, then)
    return
  }
  if (globalErrors.has(lastToast))
    closeMessage()
  globalErrors.add(text)
  showError(text, then)
}
