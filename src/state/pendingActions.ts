import { shallowReactive } from 'vue'
import { getContext } from './pageStack'

interface PendingAction {
  /** Identifies the action, so that `sendOnce` and `loadOnce` can ignore further taps on the same page. */
  key: unknown
  page: unknown
  /** All pages that were open when the action started. */
  openPages: unknown[]
  /** Loading message. If set, the page is blocked during the action. "" blocks it without a message. */
  text?: string
  /**
   * Whether data is sent rather than loaded. Back navigation is blocked then, except in WeChat, so that the user
   * doesn't lose the form's input if the request fails. If the user leaves the page, the pages below it are blocked until
   * the action ends.
   */
  isSent: boolean
  /** Whether a new record is created. If the request gets no response, the user is warned that the record may exist. */
  isNew?: boolean
}

/** Actions that the user has started and that haven't finished. */
export const pendingActions = shallowReactive<PendingAction[]>([])

/**
 * Whether the latest action of the page sends data. Earlier actions don't count, because requests are treated as part
 * of the latest one.
 */
export const isSending = (page: unknown) => Boolean(pendingActions.filter(action => action.page === page).pop()?.isSent)

/** Whether the user is waiting for an action of the page. */
export const isUserWaiting = (page: unknown) => pendingActions.some(action => action.page === page)

export const isCreating = (page: unknown) => pendingActions.some(action => action.page === page && action.isNew)

/** Adds the action to `pendingActions` until `run` has finished or failed. */
export async function trackAction<T>(options: Omit<PendingAction, 'openPages'>, run: () => Promise<T>) {
  const action = { ...options, openPages: getCurrentPages() }
  pendingActions.push(action)
  try {
    return await run()
  }
  finally {
    pendingActions.splice(pendingActions.indexOf(action), 1)
  }
}

/** Tracks a request that the user has started, so that its errors are always shown. Doesn't block the page. */
export const trackLoading = <T>(load: () => Promise<T>) => trackAction({ key: load, page: getContext(), isSent: false }, load)

/** Tracks sending and blocks the page until it has finished. */
export function trackSending<T>(send: () => Promise<T>) {
  return trackAction({ key: send, page: getContext(), text: '提交中...', isSent: true }, send)
}
