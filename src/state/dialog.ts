import { reactive } from 'vue'
import { colors } from '@/theme'
import { getContext } from './pageStack'
import type { Page } from './pageStack'

/**
 * What has closed the dialog. "overlay" is a tap outside the dialog or back navigation. Undefined if the app has closed
 * it, for example to open another one.
 */
export type DialogAction = 'confirm' | 'cancel' | 'overlay' | undefined

const defaults = {
  title: '',
  content: '',
  width: '650rpx',
  /**
   * Keeps the dialog open after a tap on a button, in a loading state, until `close` is called. Ignored with
   * `beforeClose`.
   */
  asyncClose: false,
  /** Runs after a tap on a button. The dialog only closes if this resolves with true. */
  beforeClose: undefined as ((action: 'confirm' | 'cancel') => Promise<boolean>) | undefined,
  /** Whether `beforeClose` keeps the dialog open after a failure, so that the user can try again. */
  retry: false,
  /** Runs during the tap on the confirm button. Some functions of WeChat don't work later, not even after an `await`. */
  onConfirm: undefined as (() => void) | undefined,
  confirmText: '确认',
  cancelText: '取消',
  customTitleStyle: '' as string | Record<string, string>,
  messageAlign: 'center' as 'left' | 'center' | 'right',
  theme: 'default' as 'default' | 'round-button',
  confirmColor: colors.danger,
  showConfirmButton: true,
  showCancelButton: false,
  closeOnClickOverlay: true,
}

export type DialogOptions = Partial<typeof defaults>

/** The current dialog, rendered by the root component on every page. Ignores taps while `isOpening` is true. */
export const dialogState = reactive({ ...defaults, show: false, loading: false, isOpening: false })

let settle: ((action: DialogAction) => void) | undefined
/** Page that has opened the current confirmation. */
let confirmationPage: Page | undefined

/** Time in ms in which a new dialog ignores taps, because they may be the second tap of a double tap. */
const doubleTapTime = 350
let openingTimer: ReturnType<typeof setTimeout>

/** Opens a dialog. Resolves when the user confirms, otherwise rejects with `DialogClosed`. */
export function dialog(options: DialogOptions = {}): Promise<void> {
  close()
  Object.assign(dialogState, defaults, options, { show: true, loading: false, isOpening: true })
  clearTimeout(openingTimer)
  openingTimer = setTimeout(() => { dialogState.isOpening = false }, doubleTapTime)
  return new Promise((resolve, reject) => {
    settle = (action) => {
      if (action !== 'confirm')
        return reject(new DialogClosed(action))
      resolve()
      options.onConfirm?.()
    }
  })
}

/** Rejection reason of a dialog that has closed without confirmation. Don't report it as an error. */
export class DialogClosed extends Error {
  constructor(readonly action: DialogAction) {
    super(`dialog closed: ${action ?? 'by the app'}`)
  }
}

export function close(action?: DialogAction) {
  dialogState.show = false
  const settlePrevious = settle
  settle = confirmationPage = undefined
  settlePrevious?.(action)
}

/** Closes the dialog if it is a confirmation. Alerts stay open until the user has read them. */
export function closeConfirmation() {
  if (confirmationPage)
    close()
}

/** Closes a confirmation whose page is no longer open. */
export function closeOrphanedConfirmation() {
  if (confirmationPage && !(getCurrentPages() as Page[]).includes(confirmationPage))
    close()
}

export function stopLoading() {
  dialogState.loading = false
}

/** Handles a tap on a dialog button. Ignored while the dialog is loading. */
export async function handleAction(action: 'confirm' | 'cancel') {
  if (dialogState.loading)
    return
  const { asyncClose, beforeClose } = dialogState
  if (!beforeClose) {
    if (asyncClose)
      dialogState.loading = true
    else
      close(action)
    return
  }
  const currentSettle = settle
  dialogState.loading = true
  // `beforeClose` has already shown its error. Keep the dialog open, so that the user can retry.
  const canClose = await beforeClose(action).catch(() => false)
  if (currentSettle !== settle)
    return
  if (canClose)
    close(action)
  else
    stopLoading()
}

dialog.alert = dialog
dialog.confirm = (options: DialogOptions = {}) => {
  const confirmation = dialog({ showCancelButton: true, ...options })
  confirmationPage = getContext()
  return confirmation
}
dialog.close = close
dialog.stopLoading = stopLoading
