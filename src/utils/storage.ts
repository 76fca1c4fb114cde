import { shallowReactive } from 'vue'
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

const cache = new Map<string, unknown>()
/** What templates and computed values depend on when they read a key. */
const changes = shallowReactive<Record<string, number>>({})

function touch(key: string) { changes[key] = (changes[key] ?? 0) + 1 }

/** The stored value, or undefined. It is shared between its readers: copy it before changing it. */
export function read<K extends keyof Stored>(key: K): Stored[K] | undefined
export function read<T>(key: string): T | undefined
export function read(key: string) {
  void changes[key]
  if (!cache.has(key)) {
    const value = uni.getStorageSync(key)
    cache.set(key, value === '' ? undefined : value)
  }
  return cache.get(key)
}

export function write<K extends keyof Stored>(key: K, value: Stored[K] | undefined): void
export function write(key: string, value: unknown): void
export function write(key: string, value: unknown) {
  if (value === undefined)
    return remove(key)
  uni.setStorageSync(key, value)
  cache.delete(key)
  touch(key)
}

export function remove(key: string) {
  uni.removeStorageSync(key)
  cache.delete(key)
  touch(key)
}

/** Empties the storage at sign-in, sign-out and on public pages, but keeps unsent drafts and what is `spared`. */
export function clearStorage(spared: string[] = []) {
  for (const key of uni.getStorageInfoSync().keys.filter((key: string) => ![...kept, ...spared].includes(key)))
    remove(key)
  forgetStored()
}

/** Another window may have written to the storage meanwhile: read it anew. */
export function forgetStored() {
  cache.clear()
  Object.keys(changes).forEach(touch)
}
