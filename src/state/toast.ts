import { shallowRef } from 'vue'

export type ToastIcon = 'loading' | 'check' | 'info' | 'caution' | 'error'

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

export interface ToastEntry extends ToastOptions {
  icon: ToastIcon
}

const animation = 300

/** The toast on screen, drawn by the root around every page. */
export const toast = shallowRef<ToastEntry>()

let timer: ReturnType<typeof setTimeout> | undefined

/** A new toast replaces the one on screen at once; the replaced one's `onClose` is not called. */
function show(icon: ToastIcon, options: ToastOptions = {}) {
  const { delay = 3000 } = options
  clearTimeout(timer)
  toast.value = { ...options, icon }
  if (delay)
    timer = setTimeout(clear, delay + animation)
}

function clear() {
  clearTimeout(timer)
  const closed = toast.value
  toast.value = undefined
  closed?.onClose?.()
}

export const toastService = {
  loading: (options?: ToastOptions) => show('loading', options),
  success: (options?: ToastOptions) => show('check', options),
  info: (options?: ToastOptions) => show('info', options),
  warning: (options?: ToastOptions) => show('caution', options),
  error: (options?: ToastOptions) => show('error', options),
  clear,
}
