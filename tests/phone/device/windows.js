/** Web views with the app's pages, and the tab bar below them. */

import { answers, createEvents, globalEvent, later, tabs, tell } from './common.js'

export const statusBar = 44
export const tabBar = 50
export const keys = createEvents()
export const windows = new Map()
let layer = 10

export function showTop() {
  const shown = [...windows.values()].filter(({ frame }) => frame && !frame.hidden).sort((a, b) => b.frame.style.zIndex - a.frame.style.zIndex)
  shown.forEach(({ frame }, index) => frame.toggleAttribute('data-top', index === 0))
  tabs.hidden = !shown[0]?.isTab
}

/**
 * Opens a web view with a page of the app. Without an address, it opens a system page, such as the scanner, which
 * responds immediately.
 */
export function openWindow(address, id, style = {}, extras = {}, bottom = 0) {
  const events = createEvents()
  const inner = []
  const frame = address ? Object.assign(document.createElement('iframe'), { hidden: true, src: address.replace(/^_www/, '') }) : undefined
  let waiting = []
  const inPage = run => waiting ? waiting.push(run) : later(run)
  const created = {
    ...extras,
    ...events,
    id: String(id),
    frame,
    evalJS: code => inPage(() => {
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
    fit() { Object.assign(frame.style, { top: 0, height: `calc(100% - ${bottom + (created.isTab ? tabBar : 0)}px)` }) },
    show(animation, duration, done) {
      if (frame) {
        Object.assign(frame, { hidden: false }).style.zIndex = ++layer
        showTop()
      }
      else {
        answerSystemPage(created, style.uniNView?.path)
      }
      inner.forEach(child => child.show())
      events.fire('show')
      later(done)
    },
    hide() {
      frame.hidden = true
      showTop()
      events.fire('hide')
    },
    close() {
      inner.forEach(child => child.close())
      windows.delete(created.id)
      frame?.remove()
      showTop()
      events.fire('close')
    },
    isVisible: () => !frame?.hidden,
    getSafeAreaInsets: () => insets(bottom),
    parent: () => null,
    children: () => [],
    append(child) {
      inner.push(child)
      child.show()
    },
    setSoftinputTemporary() {},
    endPullToRefresh() {},
  }
  windows.set(created.id, created)
  if (frame) {
    frame.dataset.window = id
    frame.onload = () => {
      waiting.forEach(run => later(run))
      waiting = undefined
    }
    created.fit()
    document.body.append(frame)
  }
  return created
}

function answerSystemPage({ id, close }, path) {
  tell('system page', path)
  if (path !== '/__uniappscan.js' || answers.scan === undefined)
    return later(close)
  const data = { event: 'marked', detail: { result: answers.scan, scanType: 'QR_CODE', charSet: 'utf-8' } }
  later(globalEvent.fire, 'plusMessage', { data: { __message: { __page: id, data } } })
}

export function insets(deviceBottom) {
  return { top: statusBar, left: 0, right: 0, bottom: 0, deviceTop: statusBar, deviceBottom }
}
