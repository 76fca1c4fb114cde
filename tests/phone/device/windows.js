/** Web views with the app's pages, and the tab bar below them. */

import { answers, callLater, createEvents, globalEvent, log, tabs } from './common.js'

export const statusBarHeight = 44
export const tabBarHeight = 50
export const keys = createEvents()
export const windows = new Map()
let topZIndex = 10

export function updateTopWindow() {
  const visibleWindows = [...windows.values()]
    .filter(({ frame }) => frame && !frame.hidden)
    .sort((a, b) => b.frame.style.zIndex - a.frame.style.zIndex)
  visibleWindows.forEach(({ frame }, index) => frame.toggleAttribute('data-top', index === 0))
  tabs.hidden = !visibleWindows[0]?.isTab
}

/**
 * Opens a web view with a page of the app. Without a URL, it opens a system page, such as the scanner, which responds
 * immediately.
 */
export function openWindow(url, id, style = {}, extras = {}, bottomInset = 0) {
  const events = createEvents()
  const childWindows = []
  const frame = url ? Object.assign(document.createElement('iframe'), { hidden: true, src: url.replace(/^_www/, '') }) : undefined
  let pendingScripts = []
  const runInPage = run => pendingScripts ? pendingScripts.push(run) : callLater(run)
  const webview = {
    ...extras,
    ...events,
    id: String(id),
    frame,
    evalJS: code => runInPage(() => {
      try {
        // The frame of a closed page has no window.
        frame.contentWindow?.eval(code)
      }
      catch (error) {
        console.error('page script:', error.stack, code.slice(0, 200))
      }
    }),
    getStyle: () => style,
    getTitleNView: () => style.titleNView ?? null,
    setStyle(changed) { style = { ...style, ...changed } },
    fit() { Object.assign(frame.style, { top: 0, height: `calc(100% - ${bottomInset + (webview.isTab ? tabBarHeight : 0)}px)` }) },
    show(animation, duration, done) {
      if (frame) {
        Object.assign(frame, { hidden: false }).style.zIndex = ++topZIndex
        updateTopWindow()
      }
      else {
        respondAsSystemPage(webview, style.uniNView?.path)
      }
      childWindows.forEach(child => child.show())
      events.fire('show')
      callLater(done)
    },
    hide() {
      frame.hidden = true
      updateTopWindow()
      events.fire('hide')
    },
    close() {
      childWindows.forEach(child => child.close())
      windows.delete(webview.id)
      frame?.remove()
      updateTopWindow()
      events.fire('close')
    },
    isVisible: () => !frame?.hidden,
    getSafeAreaInsets: () => getInsets(bottomInset),
    parent: () => null,
    children: () => [],
    append(child) {
      childWindows.push(child)
      child.show()
    },
    setSoftinputTemporary() {},
    endPullToRefresh() {},
  }
  windows.set(webview.id, webview)
  if (frame) {
    frame.dataset.window = id
    frame.onload = () => {
      pendingScripts?.forEach(run => callLater(run))
      pendingScripts = undefined
    }
    webview.fit()
    document.body.append(frame)
  }
  return webview
}

function respondAsSystemPage({ id, close }, path) {
  log('system page', path)
  if (path !== '/__uniappscan.js' || answers.scan === undefined)
    return callLater(close)
  const data = { event: 'marked', detail: { result: answers.scan, scanType: 'QR_CODE', charSet: 'utf-8' } }
  callLater(globalEvent.fire, 'plusMessage', { data: { __message: { __page: id, data } } })
}

export function getInsets(deviceBottom) {
  return { top: statusBarHeight, left: 0, right: 0, bottom: 0, deviceTop: statusBarHeight, deviceBottom }
}
