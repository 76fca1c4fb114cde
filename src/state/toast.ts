import { shallowRef } from 'vue'

export interface ToastOptions {
  message?: string
  title?: string
  /** Darkens the page and blocks taps. */
  mask?: boolean
  /** Blocks taps without darkening the page. */
  forbidClick?: boolean
  /** Duration in ms. 0 keeps the toast until `clear` is called. Default: 3000. */
  delay?: number
  onClose?: () => void
  zIndex?: number
}

/** Duration of the fade-in. It is added to `delay`. */
const animationTime = 300

/** The current loading toast, rendered by the root component on every page. */
export const toast = shallowRef<ToastOptions>()

let timer: ReturnType<typeof setTimeout> | undefined

/** Shows a loading toast. Replaces the current one without calling its `onClose`. */
function loading(options: ToastOptions = {}) {
  const { delay = 3000 } = options
  clearTimeout(timer)
  toast.value = options
  if (delay)
    timer = setTimeout(clear, delay + animationTime)
}

function clear() {
  clearTimeout(timer)
  const closed = toast.value
  toast.value = undefined
  closed?.onClose?.()
}

/** Shows loading states. For messages, use `messages.ts`. */
export const toastService = { loading, clear }
