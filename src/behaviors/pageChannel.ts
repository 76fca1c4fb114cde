import { onLoad } from '@dcloudio/uni-app'
import { getCurrentInstance } from 'vue'
import { showFormError } from '@/state/messages'
import { hasNoWayBack, thisPage } from '@/state/navigation'

type Handlers = Record<string, (data: any) => void>

let isOpening = false

/**
 * Event name for data sent to the opened page. If both sides used the same name on one channel, the opener could
 * receive its own event.
 */
const toPageEvent = (event: string) => `${event}ToPage`

/**
 * Opens a page and sends it the values in `initialState`, each under its event name. `handlers` receive the events that
 * the page emits. Selectors receive their initial state as "channelValue". Ignores double taps.
 */
export function openPage(url: string, initialState: Record<string, unknown> = {}, handlers: Handlers = {}) {
  if (isOpening)
    return
  isOpening = true
  uni.navigateTo({
    url,
    events: handlers,
    success: ({ eventChannel }) => Object.entries(initialState).forEach(([event, value]) => eventChannel.emit(event in handlers ? toPageEvent(event) : event, value)),
    complete: () => { isOpening = false },
  })
}

/** Event channel between an opened page, usually a selector, and its opener. */
interface SelectorChannel {
  on: (event: string, handler: (value: any) => void) => void
  emit: (event: string, value: unknown) => void
}

/**
 * Returns the channel to the page that opened this one. Without an opener, for example after a browser reload,
 * emitted events are ignored.
 */
export function useOpenerChannel(): SelectorChannel {
  const page = getCurrentInstance()!.proxy as unknown as { getOpenerEventChannel?: () => Partial<SelectorChannel> }
  let opener: Partial<SelectorChannel> | undefined
  const channel = () => opener ??= page.getOpenerEventChannel?.()
  // Get the channel on load: in the browser a different one is returned after navigating to another page and back.
  onLoad(channel)
  return {
    on: (event, handler) => [event, toPageEvent(event)].forEach(name => channel()?.on?.(name, handler)),
    emit: (event, value) => channel()?.emit?.(event, value),
  }
}

/** How long to wait for the opener's initial state, in ms. Slow phones need time to open the page. */
const initialStateTimeout = 3000

const expiredText = '此页面的内容已失效，请重新打开'

/**
 * Closes the page if `isStarted` is still false after the timeout. This happens after a browser reload or forward
 * navigation, where no opener sends the initial state.
 */
export function closeUnlessStarted(isStarted: () => boolean) {
  const page = thisPage()
  setTimeout(() => {
    if (isStarted() || !page.isOnTop())
      return
    if (hasNoWayBack())
      return page.replaceWith(`/packageSetting/404?msg=${encodeURIComponent(expiredText)}`)
    showFormError(expiredText)
    page.leave()
  }, getCurrentPages().length > 1 ? initialStateTimeout : 0)
}

/**
 * Calls `initialize` with the initial state from the opener, and closes the page if none arrives. Pass several event
 * names if openers use different ones. If `isNeeded` returns false for the page's query, it does nothing.
 */
export function useInitialState<S>(event: string | string[], initialize: (initialState: S) => void, isNeeded: (query?: Record<string, string>) => boolean = () => true) {
  const opener = useOpenerChannel()
  let isStarted = false

  onLoad((query) => {
    if (!isNeeded(query))
      return
    for (const name of [event].flat()) {
      opener.on(name, (initialState) => {
        isStarted = true
        initialize(initialState)
      })
    }
    closeUnlessStarted(() => isStarted)
  })

  return opener
}
