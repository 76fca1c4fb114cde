import { shallowReactive } from 'vue'
import type { EnterpriseRecord, RightsTree, UserRecord } from '@/types/user'
import { parseJson } from '@/utils/json'

/** What a window of the browser keeps for itself, also over a reload. Elsewhere the app has one window, and needs none. */
let windowStorage = undefined as Storage | undefined
// #ifdef H5
// Tests of logic have no browser.
windowStorage = globalThis.sessionStorage
// #endif

/** The keys that the whole app shares; an area that keeps something of its own uses a key of its own. */
export interface Stored {
  token: string
  enterpriseId: number | string
  user: UserRecord
  enterprise: EnterpriseRecord
  role: RightsTree
  /** Not empty: the enterprise uses WeCom, whose host draws the names of people and departments. */
  permanent_code: string
  locale: Record<string, string>
  isWechat: boolean
  suiteValue: number | string
  suiteId: string
  suiteName: string
  localVersion: string | number
  version: string
  updateAlert: number
  address: string
  store: Record<string, unknown>
  regionTree: unknown[]
  produce_config: Record<string, unknown>
  qrCodeUrl: { options?: Record<string, string>, id?: string }
}

/**
 * What the windows of a browser share: drafts, and what a customer buys. It outlives a sign-out. All else goes with whoever
 * is signed in, and belongs to the window: beside it another person may work.
 */
const drafts = ['temporaryStorage', 'temporaryStoragePoint']
const shared = [...drafts, 'cartGoodsList']
/** In whose shop a customer buys: it outlives a sign-out, but beside the window another shop may be open. */
const shop = 'portal_enterprise'

const isOwn = (key: string) => Boolean(windowStorage) && !shared.includes(key)
const readOwn = (key: string) => parseJson<{ value?: any }>(windowStorage!.getItem(key), {}).value
const writeOwn = (key: string, value: unknown) => windowStorage!.setItem(key, JSON.stringify({ value }))

/** What the device had no room for. */
const unstored = new Set<string>()

/** All that is stored by this window or the last sign-in, but for what is shared or `spared`. */
function ownKeys(spared: string[] = []) {
  const stored = new Set([...uni.getStorageInfoSync().keys, ...Object.keys(windowStorage ?? {}), ...unstored])
  return [...stored].filter(key => ![...shared, ...spared].includes(key))
}

/** What was stored last, by whichever window. */
export function readShared<K extends keyof Stored>(key: K): Stored[K] | undefined
export function readShared(key: string): unknown
export function readShared(key: string) {
  const value = uni.getStorageSync(key)
  return value === '' ? undefined : value
}

function writeShared(key: string, value: unknown) {
  if (value === undefined)
    return uni.removeStorageSync(key)
  uni.setStorageSync(key, value)
  // #ifdef APP-PLUS
  // Here the framework keeps it to itself that there was no room.
  if (JSON.stringify(uni.getStorageSync(key)) !== JSON.stringify(value))
    throw new Error('no room')
  // #endif
}

const cache = new Map<string, unknown>()
/** What templates and computed values depend on when they read a key. */
const changes = shallowReactive<Record<string, number>>({})

function touch(key: string) { changes[key] = (changes[key] ?? 0) + 1 }

/** The stored value, or undefined. It is shared between its readers: copy it before changing it. */
export function read<K extends keyof Stored>(key: K): Stored[K] | undefined
export function read<T>(key: string): T | undefined
export function read(key: string) {
  void changes[key]
  if (!cache.has(key))
    cache.set(key, isOwn(key) ? readOwn(key) : readShared(key))
  return cache.get(key)
}

function store(key: string, value: unknown) {
  // A newer sign-in in another window stays the last one, until somebody signs in here.
  const isLast = !isOwn(key) || readOwn('token') === readShared('token')
  const isNewest = !isLast && key === 'token' && value && value !== readShared(key)
  if (isOwn(key))
    writeOwn(key, value)
  // The token comes last: other windows look for the rest when they hear of it.
  if (isNewest)
    ownKeys([key]).forEach(key => writeShared(key, readOwn(key)))
  if (isLast || isNewest)
    writeShared(key, value)
}

/** Answers whether the device had room for it. Until the app ends it counts all the same, but for drafts: a long one would keep out all shorter ones. */
export function write<K extends keyof Stored>(key: K, value: Stored[K] | undefined): boolean
export function write(key: string, value: unknown): boolean
export function write(key: string, value: unknown) {
  cache.delete(key)
  try {
    store(key, value)
    unstored.delete(key)
  }
  catch (reason) {
    console.log('未能保存到本机', key, reason)
    if (drafts.includes(key))
      return false
    unstored.add(key)
    cache.set(key, value)
  }
  touch(key)
  return !unstored.has(key)
}

export const remove = (key: string) => write(key, undefined)

/** Empties the storage at sign-in and sign-out, but for what is shared or `spared`. */
export function clearStorage(spared: string[] = []) {
  ownKeys([shop, ...spared]).forEach(remove)
}

/** Another window may have written to what all share meanwhile: read it anew. What is this window's own stays as it is. */
export function forgetStored() {
  shared.filter(key => !unstored.has(key)).forEach((key) => {
    cache.delete(key)
    touch(key)
  })
}

function takeOver(key: string) {
  try {
    writeOwn(key, readShared(key))
  }
  catch (reason) {
    // Other pages of this address store things, too, which may be more than a window holds.
    console.log('未能读取本机数据', key, reason)
  }
}

// A window in which nobody has signed in starts with what the last one has stored, but for its own customer.
if (windowStorage && !readOwn('user'))
  ownKeys(['portal_user', shop]).forEach(takeOver)
// Over a reload a window stays in its shop. Whoever comes from a shop's own page begins anew.
if (windowStorage && !(readOwn(shop) && globalThis.history?.state))
  takeOver(shop)
