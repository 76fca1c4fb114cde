import { reactive } from 'vue'
import { getContext } from './pageStack'
import type { Page } from './pageStack'

export type DialogAction = 'confirm' | 'cancel' | 'overlay' | undefined

const defaults = {
  title: '',
  content: '',
  width: '650rpx',
  /** The buttons wait: the dialog stays until `beforeClose` says yes or `close` is called. */
  asyncClose: false,
  beforeClose: undefined as ((action: 'confirm' | 'cancel') => Promise<boolean>) | undefined,
  confirmText: '确认',
  cancelText: '取消',
  customTitleStyle: '' as string | Record<string, string>,
  messageAlign: 'center' as 'left' | 'center' | 'right',
  theme: 'default' as 'default' | 'round-button',
  confirmColor: '#ee0a24',
  showConfirmButton: true,
  showCancelButton: false,
  closeOnClickOverlay: true,
}

export type DialogOptions = Partial<typeof defaults>

/** The dialog on screen, drawn by the root around every page. While it `isOpening`, taps do nothing. */
export const dialogState = reactive({ ...defaults, show: false, loading: false, isOpening: false })

let settle: ((action: DialogAction) => void) | undefined
/** The page that waits for the answer to a question. */
let asker: Page | undefined

/** The second tap of a double tap comes within this time, and would answer what nobody has read. */
const doubleTap = 350
let opening: ReturnType<typeof setTimeout>

/** Resolves when the user confirms; rejects with the action when the dialog ends in any other way. */
export function dialog(options: DialogOptions = {}): Promise<void> {
  close()
  Object.assign(dialogState, defaults, options, { show: true, loading: false, isOpening: true })
  clearTimeout(opening)
  opening = setTimeout(() => { dialogState.isOpening = false }, doubleTap)
  return new Promise((resolve, reject) => {
    settle = action => action === 'confirm' ? resolve() : reject(new DialogClosed(action))
  })
}

/** Why a dialog's answer was rejected: no failure, the user (or a later dialog) closed it. */
export class DialogClosed extends Error {
  constructor(readonly action: DialogAction) {
    super(`dialog closed: ${action ?? 'by the app'}`)
  }
}

export function close(action?: DialogAction) {
  dialogState.show = false
  const answer = settle
  settle = asker = undefined
  answer?.(action)
}

/** Takes down a question. What only tells something stays until it is read. */
export function closeQuestion() {
  if (asker)
    close()
}

/** Whichever way a page has gone, its question goes, too. */
export function closeWithPage() {
  if (asker && !(getCurrentPages() as Page[]).includes(asker))
    close()
}

export function stopLoading() {
  dialogState.loading = false
}

/** A tap on one of the dialog's buttons; while the dialog waits, they do nothing. */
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
  const asked = settle
  dialogState.loading = true
  // A failed step has told the user why itself; the dialog stays for another try.
  const done = await beforeClose(action).catch(() => false)
  if (asked !== settle)
    return
  if (done)
    close(action)
  else
    stopLoading()
}

dialog.alert = dialog
dialog.confirm = (options: DialogOptions = {}) => {
  const answer = dialog({ showCancelButton: true, ...options })
  asker = getContext()
  return answer
}
dialog.close = close
dialog.stopLoading = stopLoading
