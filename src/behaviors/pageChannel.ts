import { onLoad } from '@dcloudio/uni-app'
import { getCurrentInstance } from 'vue'
import { showFormError } from '@/state/messages'
import { isStuck, thisPage } from '@/state/navigation'

type Handlers = Record<string, (answer: any) => void>

let isOpening = false

/** An event that both sides send: where one channel carries both ways, the opener would hear itself, and the page might not. */
const forPage = (event: string) => `${event}ToPage`

/**
 * Opens a page that answers on its event channel. What the page starts with goes out, by event, once it is open;
 * the channel keeps it until the page listens. A selector's start state is its "channelValue". A double tap opens it once.
 */
export function openPage(url: string, start: Record<string, unknown> = {}, handlers: Handlers = {}) {
  if (isOpening)
    return
  isOpening = true
  uni.navigateTo({
    url,
    events: handlers,
    success: ({ eventChannel }) => Object.entries(start).forEach(([event, value]) => eventChannel.emit(event in handlers ? forPage(event) : event, value)),
    complete: () => { isOpening = false },
  })
}

/** How an opened page, most often a selector, hears its opener and answers. */
interface SelectorChannel {
  on: (event: string, handler: (value: any) => void) => void
  emit: (event: string, value: unknown) => void
}

/** The opened page's side of the channel. A page without an opener, such as a reloaded one, has nobody to answer. */
export function useOpener(): SelectorChannel {
  const page = getCurrentInstance()!.proxy as unknown as { getOpenerEventChannel?: () => Partial<SelectorChannel> }
  let opener: Partial<SelectorChannel> | undefined
  const channel = () => opener ??= page.getOpenerEventChannel?.()
  // In the browser, a page to which the person has come back from a further one is no longer given the same channel.
  onLoad(channel)
  return {
    on: (event, handler) => [event, forPage(event)].forEach(name => channel()?.on?.(name, handler)),
    emit: (event, value) => channel()?.emit?.(event, value),
  }
}

/** An opener sends its start state at once; this leaves a slow phone time to open the page. */
const longestWait = 3000

const lost = '此页面的内容已失效，请重新打开'

/** Closes the page on top unless it has begun by then: a reloaded one, or one that the browser went forward to, waits in vain. */
export function leaveUnless(isStarted: () => boolean) {
  const page = thisPage()
  setTimeout(() => {
    if (isStarted() || !page.isOnTop())
      return
    if (isStuck())
      return page.replaceWith(`/packageSetting/404?msg=${encodeURIComponent(lost)}`)
    showFormError(lost)
    page.leave()
  }, getCurrentPages().length > 1 ? longestWait : 0)
}

/** A page that needs its opener's start state, if only when its address says so (`isNeeded`). Openers may send it under several events. */
export function useStartState<S>(event: string | string[], begin: (start: S) => void, isNeeded: (query?: Record<string, string>) => boolean = () => true) {
  const opener = useOpener()
  let isStarted = false

  onLoad((query) => {
    if (!isNeeded(query))
      return
    for (const name of [event].flat()) {
      opener.on(name, (start) => {
        isStarted = true
        begin(start)
      })
    }
    leaveUnless(() => isStarted)
  })

  return opener
}
