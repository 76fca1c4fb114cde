/** What the other parts of the imitated phone have in common. */

/** What the user does in windows that belong to the system: `answer` in fixtures.ts changes it. */
export const answers = {
  /** The content of the scanned code; without one the user leaves the scanner. */
  scan: undefined,
  /** The line that is tapped in a menu of the system: 0 is "cancel", 1 the first. */
  menu: 1,
  /** The paths of the photos that are taken or chosen; none when the user thinks better of it. */
  photos: ['_doc/photo.jpg'],
  /** Where the phone is; none inside a building, where it hears no satellite. */
  position: { latitude: 31.23, longitude: 121.47 },
  offline: false,
  /** There is no room left. */
  full: false,
  /** The code by which WeChat vouches for the user; none when they refuse, null when they leave it without a word. */
  wechat: undefined,
}

export const [status, tabs, told] = ['status', 'tabs', 'told'].map(id => document.getElementById(id))
export const tell = (what, ...details) => console.info(`${what}:`, ...details.map(detail => typeof detail === 'string' ? detail.slice(0, 200) : JSON.stringify(detail)))

const calls = []
/** In the order of the calls: timers alone overtake each other. */
export function later(callback, ...given) {
  if (!callback)
    return
  calls.push(() => callback(...given))
  setTimeout(() => calls.shift()())
}

export function createEvents() {
  const listeners = new Map()
  const of = name => listeners.get(name) ?? []
  return {
    addEventListener: (name, listener) => { listeners.set(name, [...of(name), listener]) },
    removeEventListener: (name, listener) => { listeners.set(name, of(name).filter(other => other !== listener)) },
    fire: (name, event = {}) => of(name).forEach(listener => listener(event)),
  }
}

const unknown = new Set()
/** Lets an object answer to every name, and tells of those that it lacks. */
export function open(path, known) {
  return new Proxy(known, {
    get(target, name) {
      if (name in target || typeof name === 'symbol' || name === 'toJSON' || name === 'then')
        return target[name]
      const missing = `${path}.${name}`
      if (!unknown.has(missing))
        console.warn('unknown call:', missing)
      unknown.add(missing)
      return open(missing, () => {})
    },
  })
}
/** Something on which every method may be called to no effect, such as a native map. */
export const silent = () => new Proxy({}, { get: (own, name) => name in own || typeof name === 'symbol' || name === 'toJSON' || name === 'then' ? own[name] : () => {} })

export const globalEvent = createEvents()
