import { onLoad } from '@dcloudio/uni-app'
import { getCurrentInstance } from 'vue'
import { showFormError } from '@/state/messages'
import { hasNoWayBack, thisPage } from '@/state/navigation'

type Handlers = Record<string, (data: any) => void>

let isOpening = false

/**
 * Returns another name for an event to the opened page. Used if the opener also listens to `event`, because it could
 * otherwise receive its own event.
 */
const toPageEvent = (event: string) => `${event}ToPage`

/**
 * Opens a page and emits each value of `dataByEvent` to it, with its key as the event name. Selectors expect their
 * initial state as "channelValue". `handlers` receive the events that the page emits. Ignores double taps.
 */
export function openPage(url: string, dataByEvent: Record<string, unknown> = {}, handlers: Handlers = {}) {
  if (isOpening)
    return
  isOpening = true
  uni.navigateTo({
    url,
    events: handlers,
    success: ({ eventChannel }) => Object.entries(dataByEvent)
      .forEach(([event, value]) => eventChannel.emit(event in handlers ? toPageEvent(event) : event, value)),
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
  let channel: Partial<SelectorChannel> | undefined
  const getChannel = () => channel ??= page.getOpenerEventChannel?.()
  // Get the channel on load: in the browser a different one is returned after navigating to another page and back.
  onLoad(getChannel)
  return {
    on: (event, handler) => [event, toPageEvent(event)].forEach(name => getChannel()?.on?.(name, handler)),
    emit: (event, value) => getChannel()?.emit?.(event, value),
  }
}

/** How long to wait for the opener's initial state, in ms. Slow phones need time to open the page. */
const initialStateTimeout = 3000

const expiredText = '此页面的内容已失效，请重新打开'

/**
 * Closes the page if it hasn't received its initial state after `initialStateTimeout`, or at once if it is the first
 * page, for example after a browser reload. Customers who can't go back see an error page instead.
 */
export function closeUnlessInitialized(isInitialized: () => boolean) {
  const page = thisPage()
  setTimeout(() => {
    if (isInitialized() || !page.isOnTop())
      return
    if (hasNoWayBack())
      return page.replaceWith(`/packageSetting/404?msg=${encodeURIComponent(expiredText)}`)
    showFormError(expiredText)
    page.leave()
  }, getCurrentPages().length > 1 ? initialStateTimeout : 0)
}

/**
 * Calls `initialize` with the initial state from the opener, and closes the page if none arrives. Pass several event
 * names if openers use different ones. If `isNeeded` returns false for the page's query, the page doesn't wait for an
 * initial state. Returns the channel to the opener.
 */
export function useInitialState<S>(
  event: string | string[],
  initialize: (initialState: S) => void,
  isNeeded: (query?: Record<string, string>) => boolean = () => true,
) {
  const opener = useOpenerChannel()
  let isInitialized = false

  onLoad((query) => {
    if (!isNeeded(query))
      return
    for (const name of [event].flat()) {
      opener.on(name, (initialState) => {
        isInitialized = true
        initialize(initialState)
      })
    }
    closeUnlessInitialized(() => isInitialized)
  })

  return opener
}
