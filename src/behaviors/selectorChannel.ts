import { getCurrentInstance } from 'vue'

type Handlers = Record<string, (answer: any) => void>

let isOpening = false

/**
 * Opens a page that answers on its event channel. The start state goes out once the page is open;
 * the channel keeps it until the page listens. A double tap opens it once.
 */
export function openSelector(url: string, start: unknown, handlers: Handlers, startEvent = 'channelValue') {
  if (isOpening)
    return
  isOpening = true
  uni.navigateTo({
    url,
    events: handlers,
    success: ({ eventChannel }) => eventChannel.emit(startEvent, start),
    complete: () => { isOpening = false },
  })
}

interface OpenerChannel {
  on: (event: string, handler: (value: any) => void) => void
  emit: (event: string, value: unknown) => void
}

/** The opened page's side of the channel. A page without an opener, such as a reloaded one, has nobody to answer. */
export function useOpener(): OpenerChannel & { hasOpener: () => boolean } {
  const page = getCurrentInstance()!.proxy as unknown as { getOpenerEventChannel?: () => Partial<OpenerChannel> }
  const channel = () => page.getOpenerEventChannel?.()
  return {
    on: (event, handler) => channel()?.on?.(event, handler),
    emit: (event, value) => channel()?.emit?.(event, value),
    hasOpener: () => getCurrentPages().length > 1,
  }
}
