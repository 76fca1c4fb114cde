import { shallowReactive } from 'vue'
import { windowStorage } from '@/host/windowStorage'
import type { EnterpriseRecord, RightsTree, UserRecord } from '@/types/user'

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

/** Unsent work outlives a sign-out: its owner finds it again after the next sign-in. */
const kept = ['temporaryStorage', 'temporaryStoragePoint']

/**
 * What a sign-in writes. It belongs to the window of the browser in which somebody has signed in: beside it another person
 * may work. The token stands last: other windows look for the rest when they hear of it.
 */
const ofSignIn = ['enterpriseId', 'user', 'enterprise', 'role', 'locale', 'permanent_code', 'regionTree', 'isWechat', 'suiteValue', 'suiteId', 'suiteName', 'token']

const isOwn = (key: string) => Boolean(windowStorage) && ofSignIn.includes(key)
const readOwn = (key: string) => JSON.parse(windowStorage!.getItem(key) ?? '{}').value
const writeOwn = (key: string, value: unknown) => windowStorage!.setItem(key, JSON.stringify({ value }))

/** What was stored last, by whichever window. */
export function readShared<K extends keyof Stored>(key: K): Stored[K] | undefined
export function readShared(key: string): unknown
export function readShared(key: string) {
  const value = uni.getStorageSync(key)
  return value === '' ? undefined : value
}

function writeShared(key: string, value: unknown) {
  if (value === undefined)
    uni.removeStorageSync(key)
  else
    uni.setStorageSync(key, value)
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

export function write<K extends keyof Stored>(key: K, value: Stored[K] | undefined): void
export function write(key: string, value: unknown): void
export function write(key: string, value: unknown) {
  // A newer sign-in in another window stays the last one.
  const isLast = !isOwn(key) || readOwn('token') === readShared('token')
  if (isOwn(key))
    writeOwn(key, value)
  if (isLast)
    writeShared(key, value)
  else if (key === 'token' && value)
    ofSignIn.forEach(key => writeShared(key, readOwn(key)))
  cache.delete(key)
  touch(key)
}

export const remove = (key: string) => write(key, undefined)

/** Empties the storage at sign-in, sign-out and on public pages, but keeps unsent drafts and what is `spared`. */
export function clearStorage(spared: string[] = []) {
  const stored = new Set<string>([...uni.getStorageInfoSync().keys, ...ofSignIn])
  for (const key of [...kept, ...spared])
    stored.delete(key)
  stored.forEach(remove)
  forgetStored()
}

/** Another window may have written to the storage meanwhile: read it anew. */
export function forgetStored() {
  cache.clear()
  Object.keys(changes).forEach(touch)
}

/** A window in which nobody has signed in yet goes on with the last sign-in. */
export function takeOver() {
  if (windowStorage && !readOwn('user') && readShared('token')) {
    ofSignIn.forEach(key => writeOwn(key, readShared(key)))
    forgetStored()
  }
}
takeOver()
