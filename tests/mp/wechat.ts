import { createRequire } from 'node:module'
import { vi } from 'vitest'
import { createBackend } from '../../backend'
import { openPage } from './simulate'

const globals = globalThis as any

type Listener = (...values: unknown[]) => void

/** Creates one direction of the channel between a page and its opener. An event waits until it has a listener. */
function createEventQueue() {
  const listeners: Record<string, Listener> = {}
  const pendingEvents: Record<string, unknown[]> = {}
  return {
    on(event: string, listener: Listener) {
      listeners[event] = listener
      if (event in pendingEvents)
        listener(...pendingEvents[event])
    },
    emit(event: string, ...values: unknown[]) {
      listeners[event] ? listeners[event](...values) : pendingEvents[event] = values
    },
  }
}

export const waitUntil = (check: () => void) => vi.waitFor(check, 20_000)

/** Simulates WeChat on a phone, with a page stack, a storage and the local backend. */
export async function startWeChat(wxFunctions: object = {}) {
  const backend = createBackend({ salt: import.meta.env.VITE_REQUEST_SALT!, password: 'demo-password' })
  const address = await backend.listen(0)
  const storage = new Map<string, string>()
  const pages: any[] = []
  let isLaunched = false
  const show = (page: any) => {
    page?.instance.onShow?.()
    page?.triggerPageLifeTime('show')
  }

  function open({ url, events = {}, success, complete }: any) {
    const [route, search] = url.slice(1).split('?')
    const [toPage, toOpener] = [createEventQueue(), createEventQueue()]
    Object.entries(events).forEach(([event, listener]) => toOpener.on(event, listener as Listener))
    const page = openPage(route)
    if (!isLaunched) {
      isLaunched = true
      globals.theApp.onLaunch({})
      globals.theApp.onShow({})
    }
    Object.assign(page.instance, { route, getOpenerEventChannel: () => ({ on: toPage.on, emit: toOpener.emit }) })
    pages.push(page)
    page.instance.onLoad(Object.fromEntries(new URLSearchParams(search)))
    show(page)
    success?.({ eventChannel: { on: toOpener.on, emit: toPage.emit } })
    complete?.()
  }
  function close(count: number) {
    pages.splice(-count).forEach((page) => {
      page.instance.onUnload?.()
      page.detach()
    })
  }
  function reopen(options: object) {
    close(pages.length)
    open(options)
  }

  globals.getCurrentPages = () => pages.map(({ instance }) => instance)
  // Defines `wx`, whose functions are replaced below.
  createRequire(import.meta.url)('miniprogram-simulate')
  Object.assign(globals.wx, {
    request({ url, data, method, success, fail }: any) {
      const body = method === 'GET' ? undefined : JSON.stringify(data)
      // Opens a new connection for each request. Otherwise `fetch` could use one that the backend has closed while a page
      // was opening.
      fetch(address + new URL(url, address).pathname, { method, body, headers: { connection: 'close' } })
        .then(async response => ({ statusCode: response.status, data: await response.json() }))
        .then(success, ({ message }) => fail({ errMsg: `request:fail ${message}` }))
    },
    getStorageSync: (key: string) => JSON.parse(storage.get(key) ?? '""'),
    setStorageSync: (key: string, value: unknown) => storage.set(key, JSON.stringify(value)),
    removeStorageSync: (key: string) => storage.delete(key),
    getStorageInfoSync: () => ({ keys: [...storage.keys()] }),
    navigateTo: open,
    reLaunch: reopen,
    switchTab: reopen,
    navigateBack({ delta = 1 }) {
      close(delta)
      show(pages.at(-1))
    },
    getFileSystemManager: () => ({ readdir() {} }),
    // On iPhones, this happens after any `await`.
    getUserProfile: ({ fail }: any) => fail({ errMsg: 'getUserProfile:fail can only be invoked by user TAP gesture.' }),
    ...wxFunctions,
  })

  return {
    backend,
    /** Stores a session, as if the user had signed in before the app started. */
    signIn() {
      const [user] = backend.store.user
      backend.store.session.push({ token: 'stored', user_id: user.id })
      Object.entries({ token: 'stored', enterpriseId: user.enterprise_id, user }).forEach(([key, value]) => wx.setStorageSync(key, value))
    },
    /** `initialEvents` contains the events that the page receives from its opener, by name. */
    open: (url: string, initialEvents = {}) => open({
      url,
      success: ({ eventChannel }: any) => Object.entries(initialEvents).forEach(([event, value]) => eventChannel.emit(event, value)),
    }),
    get top() { return pages.at(-1) },
    get text(): string { return pages.at(-1).dom.textContent },
  }
}
