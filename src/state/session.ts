import { reactive } from 'vue'
import type { SystemInfo } from '@/host/system'
import { siteInfo } from '@/siteInfo'
import { read, write } from '@/host/storage'

/** Global state that every page can read. */
export const globalData = reactive({
  /** Set at sign-in and whenever the app is shown. */
  token: null as string | null,
  /**
   * Set at sign-in and whenever the app is shown. Requests use `getSender()` instead, because customer pages can
   * belong to another enterprise.
   */
  enterprise_id: 0 as number | string,
  siteInfo,
  api_root: '',
  systemInfo: null as SystemInfo | null,
  /** "wxwork" inside WeCom, otherwise empty. */
  environment: null as string | null,
  /** Whether the app has its own branding. Undefined until the branding request returns. */
  isBrand: undefined as boolean | undefined,
  /** Functions that run once, a second after the response to the branding request. */
  CallbackFn: [] as (() => void)[],
  not_read_msg_count: 0,
  appWgtVersion: '',
  connectStatus: '' as unknown,
  versionMessage: null as { title: string, profile: string } | null,
})

export type GlobalData = typeof globalData

/** Returns a key for a user and enterprise, by default the signed-in ones. Undefined if either is missing. */
export function getIdentity(user = read('user'), enterpriseId = read('enterpriseId')) {
  return user?.id && enterpriseId ? `${user.id} ${enterpriseId}` : undefined
}

/** Whether WeCom renders the names of users and departments. */
export const usesWeCom = () => Boolean(read('permanent_code'))

/** The silent sign-in that is in progress. The app continues with the stored token in the meantime. */
let silentSignIn: Promise<void> | undefined

export function trackSilentSignIn(signIn: Promise<void>) {
  silentSignIn = signIn.finally(() => { silentSignIn = undefined })
}

/** The old and new token of the last silent sign-in, or of the last sign-in in another window. */
let replacedToken = { from: '' as unknown, to: '' }

export function replaceToken(to: string) {
  replacedToken = { from: globalData.token, to }
  globalData.token = to
  write('token', to)
}

const isReplaced = (token: unknown) => token !== globalData.token && token === replacedToken.from && globalData.token === replacedToken.to

/** Whether a request with this token was sent by the user who is signed in now. */
export const isCurrentToken = (token: unknown) => token === globalData.token || isReplaced(token)

/**
 * Returns a promise to wait for before repeating a request that was rejected with this token, or undefined if no
 * silent sign-in applies to it.
 */
export const getPendingSilentSignIn = (token: unknown) => silentSignIn ?? (isReplaced(token) ? Promise.resolve() : undefined)

type Handler = (value: any, old: any) => void
const watchCallBack = new Map<string, Handler[]>()

/** Calls `handler` after every assignment to the key, even if the value is the same. */
export function $watch<K extends keyof GlobalData>(key: K, handler: (value: GlobalData[K], old: GlobalData[K]) => void) {
  const handlers = watchCallBack.get(key)
  if (handlers)
    return void handlers.push(handler)
  const newHandlers: Handler[] = [handler]
  watchCallBack.set(key, newHandlers)
  let current = globalData[key]
  Object.defineProperty(globalData, key, {
    configurable: true,
    enumerable: true,
    get: () => current,
    set(value) {
      const old = current
      current = value
      newHandlers.forEach(call => call(value, old))
    },
  })
}

export function setGlobalData(values: Partial<GlobalData>) {
  Object.assign(globalData, values)
  write('store', getSnapshot())
}

/** Returns the primitive fields without the token. Objects are left out because `siteInfo` contains API keys. */
function getSnapshot() {
  return Object.fromEntries(Object.entries(globalData)
    .filter(([key, value]) => key !== 'token' && (value === null || typeof value !== 'object')))
}
