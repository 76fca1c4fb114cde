import { shallowReactive } from 'vue'
import type { EnterpriseRecord, PermissionTree, UserRecord } from '@/types/user'
import { parseJson } from '@/utils/json'
import { normalizeResponse } from '@/utils/records'

/** The browser's storage of this window, which survives a reload. Other platforms only have one window. */
let windowStorage = undefined as Storage | undefined
// #ifdef H5
// Unit tests run without a browser.
windowStorage = globalThis.sessionStorage
// #endif

/** The keys that the whole app uses. Features store their own values under other keys. */
export interface StoredValues {
  token: string
  enterpriseId: number | string
  user: UserRecord
  enterprise: EnterpriseRecord
  role: PermissionTree
  /** Not empty if the enterprise uses WeCom, which then renders the names of users and departments. */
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

const draftKeys = ['temporaryStorage', 'temporaryStoragePoint']
/**
 * Drafts and the shopping cart are shared by all windows of a browser and survive signing out. All other values are
 * stored per window, because another window may have another user.
 */
const sharedKeys = [...draftKeys, 'cartGoodsList']
/**
 * The enterprise whose shop is open. Survives signing out, but is stored per window, because another window may show
 * another shop.
 */
const shopKey = 'portal_enterprise'

const isPerWindow = (key: string) => Boolean(windowStorage) && !sharedKeys.includes(key)
const readFromWindow = (key: string) => parseJson<{ value?: any }>(windowStorage!.getItem(key), {}).value
const writeToWindow = (key: string, value: unknown) => windowStorage!.setItem(key, JSON.stringify({ value }))

/** Keys whose value didn't fit into the storage. */
const unsavedKeys = new Set<string>()

/**
 * Returns the keys of all values stored by this window or the last sign-in, except shared and `excluded` ones. In the
 * browser, this includes the values of other apps on the same domain.
 */
function getUserKeys(excluded: string[] = []) {
  const stored = new Set([...uni.getStorageInfoSync().keys, ...Object.keys(windowStorage ?? {}), ...unsavedKeys])
  return [...stored].filter(key => ![...sharedKeys, ...excluded].includes(key))
}

/** Returns a value from the storage that all windows share. Values of users are those of the last sign-in. */
export function readShared<K extends keyof StoredValues>(key: K): StoredValues[K] | undefined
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
  // In the phone app, the framework doesn't report that the storage is full.
  if (JSON.stringify(uni.getStorageSync(key)) !== JSON.stringify(value))
    throw new Error('The storage is full')
  // #endif
}

const cache = new Map<string, unknown>()
/** A counter per key, so that templates and computed values update when the value changes. */
const revisions = shallowReactive<Record<string, number>>({})

function markChanged(key: string) { revisions[key] = (revisions[key] ?? 0) + 1 }

/** Returns the stored value, or undefined. All callers get the same object, so copy it before you change it. */
export function read<K extends keyof StoredValues>(key: K): StoredValues[K] | undefined
export function read<T>(key: string): T | undefined
export function read(key: string) {
  void revisions[key]
  // Older versions of the app may have stored IDs as strings.
  if (!cache.has(key))
    cache.set(key, normalizeResponse(isPerWindow(key) ? readFromWindow(key) : readShared(key)))
  return cache.get(key)
}

function store(key: string, value: unknown) {
  // If a user has signed in later in another window, that window's values stay in the shared storage until a user
  // signs in here.
  const isLastSignIn = !isPerWindow(key) || readFromWindow('token') === readShared('token')
  const isNewSignIn = !isLastSignIn && key === 'token' && value && value !== readShared(key)
  if (isPerWindow(key))
    writeToWindow(key, value)
  // The token comes last, because other windows read the other values as soon as it changes.
  if (isNewSignIn)
    getUserKeys([key]).forEach(key => writeShared(key, readFromWindow(key)))
  if (isLastSignIn || isNewSignIn)
    writeShared(key, value)
}

/**
 * Stores a value and returns whether it fits into the storage. Otherwise it is kept in memory until the app closes,
 * except for drafts: a key contains several of them, so a draft that is too long would prevent later ones from being
 * stored.
 */
export function write<K extends keyof StoredValues>(key: K, value: StoredValues[K] | undefined): boolean
export function write(key: string, value: unknown): boolean
export function write(key: string, value: unknown) {
  cache.delete(key)
  try {
    store(key, value)
    unsavedKeys.delete(key)
  }
  catch (reason) {
    console.log('Failed to write to the storage', key, reason)
    if (draftKeys.includes(key))
      return false
    unsavedKeys.add(key)
    cache.set(key, value)
  }
  markChanged(key)
  return !unsavedKeys.has(key)
}

export const remove = (key: string) => write(key, undefined)

/** Removes the user's values at sign-in and sign-out. Keeps shared values, the open shop and the keys in `except`. */
export function clearStorage({ except = [] }: { except?: string[] } = {}) {
  getUserKeys([shopKey, ...except]).forEach(remove)
}

/** Clears the cached values that all windows share, because another window may have changed them. */
export function invalidateShared() {
  sharedKeys.filter(key => !unsavedKeys.has(key)).forEach((key) => {
    cache.delete(key)
    markChanged(key)
  })
}

function copyFromShared(key: string) {
  try {
    writeToWindow(key, readShared(key))
  }
  catch (reason) {
    // Values of other apps on this domain may not fit into `windowStorage`.
    console.log('Failed to copy from the shared storage', key, reason)
  }
}

// A window without a signed-in user starts with the values of the last sign-in, except those of customers.
if (windowStorage && !readFromWindow('user'))
  getUserKeys(['portal_user', shopKey]).forEach(copyFromShared)
// After a reload, a window keeps its shop. Otherwise it starts with the one that was opened last, and `history.state` is
// still empty.
if (windowStorage && !(readFromWindow(shopKey) && globalThis.history?.state))
  copyFromShared(shopKey)
