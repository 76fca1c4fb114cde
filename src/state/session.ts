import { reactive } from 'vue'
import type { SystemInfo } from '@/host/system'
import { siteInfo } from '@/siteInfo'
import { read, write } from '@/host/storage'

/** The state of the running client that every page may read. Who writes a field stands beside it. */
export const globalData = reactive({
  /** sign-in, every show */
  token: null as string | null,
  /** sign-in, every show; what a page asks for goes out under `sender()`, which pages for customers change */
  enterprise_id: 0 as number | string,
  siteInfo,
  api_root: '',
  systemInfo: null as SystemInfo | null,
  environment: null as string | null,
  /** absent until the branding answer has come */
  isBrand: undefined as boolean | undefined,
  /** functions that run once, a second after the branding answer */
  CallbackFn: [] as (() => void)[],
  not_read_msg_count: 0,
  appWgtVersion: '',
  connectStatus: '' as unknown,
  versionMessage: null as { title: string, profile: string } | null,
})

export type GlobalData = typeof globalData

/** Who is signed in, and where, whatever their token; nothing while nobody is. */
export function identity(user = read('user'), enterpriseId = read('enterpriseId')) {
  return user?.id && enterpriseId ? `${user.id} ${enterpriseId}` : undefined
}

/** Whether the host of WeCom draws the names of people and departments. */
export const usesWeCom = () => Boolean(read('permanent_code'))

/** The silent sign-in under way, while the app goes on with the stored token. */
let signingIn: Promise<void> | undefined

export function holdRefused(signIn: Promise<void>) {
  signingIn = signIn.finally(() => { signingIn = undefined })
}

/** The token that the last silent sign-in has replaced, and the one in its place. */
let renewed = { from: '' as unknown, to: '' }

export function renewToken(to: string) {
  renewed = { from: globalData.token, to }
  globalData.token = to
  write('token', to)
}

const isReplaced = (token: unknown) => token !== globalData.token && token === renewed.from && globalData.token === renewed.to

/** Whether what went out with `token` was asked by whoever is signed in now. */
export const isCurrent = (token: unknown) => token === globalData.token || isReplaced(token)

/** What was refused with `token` may go out again after this, where there is a silent sign-in that concerns it. */
export const renewalOf = (token: unknown) => signingIn ?? (isReplaced(token) ? Promise.resolve() : undefined)

type Handler = (value: any, old: any) => void
const watchCallBack = new Map<string, Handler[]>()

/** Calls `handler` after every assignment to the key, also of an equal value. */
export function $watch<K extends keyof GlobalData>(key: K, handler: (value: GlobalData[K], old: GlobalData[K]) => void) {
  const handlers = watchCallBack.get(key)
  if (handlers)
    return void handlers.push(handler)
  const own: Handler[] = [handler]
  watchCallBack.set(key, own)
  let current = globalData[key]
  Object.defineProperty(globalData, key, {
    configurable: true,
    enumerable: true,
    get: () => current,
    set(value) {
      const old = current
      current = value
      own.forEach(call => call(value, old))
    },
  })
}

export function setGlobalData(values: Partial<GlobalData>) {
  Object.assign(globalData, values)
  write('store', snapshot())
}

/** Plain fields only, and none that opens a door: no token, no site keys. */
function snapshot() {
  return Object.fromEntries(Object.entries(globalData)
    .filter(([key, value]) => key !== 'token' && (value === null || typeof value !== 'object')))
}
