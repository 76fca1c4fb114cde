import process from 'node:process'

/** In-memory storage for unit tests, which run without the framework. */
const storage = new Map<string, string>()

const globals = globalThis as any

process.env.TZ = 'Asia/Shanghai'

globals.uni = {
  getStorageSync: (key: string) => storage.has(key) ? JSON.parse(storage.get(key)!) : '',
  setStorageSync: (key: string, value: unknown) => storage.set(key, JSON.stringify(value)),
  removeStorageSync: (key: string) => storage.delete(key),
  getStorageInfoSync: () => ({ keys: [...storage.keys()] }),
  addInterceptor() {},
}

globals.getCurrentPages = () => []
