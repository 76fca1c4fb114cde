import { shallowRef } from 'vue'

export interface ToastOptions {
  message?: string
  title?: string
  /** Darkens the page and blocks touches. */
  mask?: boolean
  /** Blocks touches without darkening. */
  forbidClick?: boolean
  /** Milliseconds; 0 keeps the toast until it is cleared. */
  delay?: number
  onClose?: () => void
  zIndex?: number
}

const animation = 300

/** What the app waits for, drawn by the root around every page. */
export const toast = shallowRef<ToastOptions>()

let timer: ReturnType<typeof setTimeout> | undefined

/** A new toast replaces the one on screen at once; the replaced one's `onClose` is not called. */
function loading(options: ToastOptions = {}) {
  const { delay = 3000 } = options
  clearTimeout(timer)
  toast.value = options
  if (delay)
    timer = setTimeout(clear, delay + animation)
}

function clear() {
  clearTimeout(timer)
  const closed = toast.value
  toast.value = undefined
  closed?.onClose?.()
}

/** What is only to be read comes from `messages.ts`. */
export const toastService = { loading, clear }
