/** Shared code of the simulated phone. */

/** The user's choices in system windows, and the state of the phone. Tests change them with `phone.answer`. */
export const answers = {
  /** Text of the scanned QR code. If undefined, the user closes the scanner. */
  scan: undefined,
  /** Index of the entry or button that the user taps in system menus and dialogs. 0 is "cancel". */
  menu: 1,
  /** Paths of the photos that the user takes or selects. If empty, the user cancels. */
  photos: ['_doc/photo.jpg'],
  /** Position of the phone. If null, it has no satellite signal, as inside a building. */
  position: { latitude: 31.23, longitude: 121.47 },
  /** Whether the user has denied access to the camera and the album of an iPhone. */
  denied: false,
  offline: false,
  storageFull: false,
  /**
   * Code that WeChat returns after the user has agreed. If undefined, the user declines. If null, WeChat never
   * responds.
   */
  wechat: undefined,
}

export const [status, tabs, messageBox] = ['status', 'tabs', 'message'].map(id => document.getElementById(id))

export function log(what, ...details) {
  return console.info(`${what}:`, ...details.map(detail => typeof detail === 'string' ? detail.slice(0, 200) : JSON.stringify(detail)))
}

const callQueue = []
/** Runs callbacks asynchronously, but in the order in which they were passed, which timers alone don't guarantee. */
export function callLater(callback, ...args) {
  if (!callback)
    return
  callQueue.push(() => callback(...args))
  setTimeout(() => callQueue.shift()())
}

export function createEvents() {
  const listeners = new Map()
  const getListeners = name => listeners.get(name) ?? []
  return {
    addEventListener: (name, listener) => { listeners.set(name, [...getListeners(name), listener]) },
    removeEventListener: (name, listener) => { listeners.set(name, getListeners(name).filter(other => other !== listener)) },
    fire: (name, event = {}) => getListeners(name).forEach(listener => listener(event)),
  }
}

const unknownCalls = new Set()
/** Returns an object that accepts calls of any method, and warns about those that are not simulated. */
export function warnUnknownCalls(path, methods) {
  return new Proxy(methods, {
    get(target, name) {
      if (name in target || typeof name === 'symbol' || name === 'toJSON' || name === 'then')
        return target[name]
      const missing = `${path}.${name}`
      if (!unknownCalls.has(missing))
        console.warn('unknown call:', missing)
      unknownCalls.add(missing)
      return warnUnknownCalls(missing, () => {})
    },
  })
}
/** Returns an object whose methods do nothing, such as a native map. */
export function createSilentObject() {
  return new Proxy(
    {},
    { get: (target, name) => name in target || typeof name === 'symbol' || name === 'toJSON' || name === 'then' ? target[name] : () => {} },
  )
}

export const globalEvent = createEvents()
