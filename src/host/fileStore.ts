import { devLog } from '@/utils/devLog'
// #ifdef H5
import { createPath, loadFile, releaseFile } from './browserFiles'
import { UserError } from '@/utils/userError'
// #endif

/**
 * Part of the path of every stored file, also of those that WeChat creates (`wxfile://store_…`). Identifies files that
 * haven't been uploaded yet.
 */
const storedMarker = '//store'

export const isStored = (path = '') => path.includes(storedMarker)

// #ifdef APP-PLUS
const appPrefix = 'app://store/'
// #endif

// #ifdef H5
const browserPrefix = 'browser://store/'

/** Replaces the `File` in browsers that can't store one, such as Safari on iPhones in private windows. */
interface StoredFile { name: string, type: string, bytes: ArrayBuffer }

/** The temporary paths of stored files that have been opened, by stored path. */
const openedPaths = new Map<string, string>()

/** Runs one request on the browser's database of stored files. */
async function requestFromStore<T>(mode: IDBTransactionMode, createRequest: (store: IDBObjectStore) => IDBRequest<T>) {
  const openRequest = indexedDB.open('files', 1)
  openRequest.onupgradeneeded = () => openRequest.result.createObjectStore('kept')
  await new Promise((resolve, reject) => {
    openRequest.onsuccess = resolve
    openRequest.onerror = () => reject(openRequest.error)
  })
  const database = openRequest.result
  try {
    const transaction = database.transaction('kept', mode)
    const request = createRequest(transaction.objectStore('kept'))
    // If the storage is full, the request succeeds, and then the transaction is aborted.
    await new Promise((resolve, reject) => {
      transaction.oncomplete = resolve
      transaction.onabort = () => reject(transaction.error)
    })
    return request.result
  }
  finally {
    database.close()
  }
}
// #endif

/**
 * Stores a temporary file, so that it is still there after a restart. Returns its new path. In WeChat, the temporary
 * path is invalid afterwards.
 */
export async function saveFile(path: string): Promise<string> {
  // #ifdef H5
  const file = await loadFile(path)
  const stored = `${browserPrefix}${Date.now()}-${Math.random().toString(36).slice(2)}-${file.name}`
  await requestFromStore('readwrite', store => store.put(file, stored)).catch(async () => {
    const record: StoredFile = { name: file.name, type: file.type, bytes: await new Response(file).arrayBuffer() }
    await requestFromStore('readwrite', store => store.put(record, stored))
  })
  return stored
  // #endif
  // #ifdef MP-WEIXIN
  return new Promise((resolve, reject) => uni.getFileSystemManager().saveFile({
    tempFilePath: path,
    success: ({ savedFilePath }: { savedFilePath: string }) => resolve(savedFilePath),
    fail: reject,
  }))
  // #endif
  // #ifdef APP-PLUS
  const { savedFilePath } = await uni.saveFile({ tempFilePath: path })
  return appPrefix + savedFilePath
  // #endif
}

/**
 * Returns a path that can be displayed, read and uploaded. Converts the paths of stored files, and returns all others
 * unchanged.
 */
export async function getUsablePath(path: string): Promise<string> {
  // #ifdef H5
  if (path.startsWith(browserPrefix)) {
    if (openedPaths.has(path))
      return openedPaths.get(path)!
    const stored = await requestFromStore<StoredFile | File | undefined>('readonly', store => store.get(path))
    if (!stored)
      throw new UserError('此文件已不在本机上')
    const file = stored instanceof File ? stored : new File([stored.bytes], stored.name, { type: stored.type })
    openedPaths.set(path, openedPaths.get(path) ?? createPath(file))
    return openedPaths.get(path)!
  }
  // #endif
  // #ifdef APP-PLUS
  if (path.startsWith(appPrefix))
    return path.slice(appPrefix.length)
  // #endif
  return path
}

export async function removeStoredFile(path: string) {
  // #ifdef H5
  await requestFromStore('readwrite', store => store.delete(path))
  if (openedPaths.has(path))
    releaseFile(openedPaths.get(path)!)
  openedPaths.delete(path)
  // #endif
  // #ifndef H5
  await uni.removeSavedFile({ filePath: await getUsablePath(path) })
  // #endif
}

/**
 * Returns the stored files that can be deleted unless a draft uses them. Only call it when the app starts. Later, the
 * result would also include files of open forms.
 */
export async function getCleanupCandidates(): Promise<string[]> {
  // #ifdef H5
  // Another window may have an open form with stored files, so this only returns files that are older than a week.
  const weekAgo = Date.now() - 7 * 24 * 3600 * 1000
  const paths = await requestFromStore('readonly', store => store.getAllKeys()) as string[]
  return paths.filter(path => Number.parseInt(path.slice(browserPrefix.length)) < weekAgo)
  // #endif
  // #ifndef H5
  const { fileList } = await new Promise<UniApp.GetSavedFileListSuccess>((success, fail) => uni.getSavedFileList({ success, fail }))
  return fileList.map(({ filePath }) => filePath)
  // #endif
}

/**
 * Deletes a temporary file that is no longer needed. Ignores files outside of the app's own folders, such as photos in
 * the user's album. On iPhones, the phone app gets copies of chosen photos, so they are deleted, too. The framework
 * deletes copies of chosen documents at the next start.
 */
export function discardFile(path: string) {
  // #ifdef H5
  releaseFile(path)
  // #endif
  // #ifdef MP-WEIXIN
  if (path.startsWith(wx.env.USER_DATA_PATH))
    uni.getFileSystemManager().unlink({ filePath: path, fail: (reason: unknown) => devLog('Temporary files', reason) })
  // #endif
  // #ifdef APP-PLUS
  if (/uniapp_temp\w*\/(?:canvas|camera|gallery)\/|doc\/compress_video_\d+\.mp4$/.test(path))
    uni.removeSavedFile({ filePath: path, fail: (reason: unknown) => devLog('Temporary files', reason) })
  // #endif
}

let writtenCount = 0

/**
 * Writes an image from a `data:` URL to a file and returns its path. Not for the browser. The mini program deletes the
 * file at its next start, but the phone app keeps it.
 */
export function writeImage(dataUrl: string): Promise<string> {
  // The counter is necessary because several photos can be written in the same millisecond.
  const name = `${Date.now()}_${writtenCount++}.${/^data:image\/png/.test(dataUrl) ? 'png' : 'jpg'}`
  return new Promise((resolve, reject) => {
    // #ifdef MP-WEIXIN
    const filePath = `${wx.env.USER_DATA_PATH}/${name}`
    const data = dataUrl.slice(dataUrl.indexOf(',') + 1)
    uni.getFileSystemManager().writeFile({ filePath, data, encoding: 'base64', success: () => resolve(filePath), fail: reject })
    // #endif
    // #ifdef APP-PLUS
    const bitmap = new plus.nativeObj!.Bitmap!(name)
    bitmap.loadBase64Data(dataUrl, () => bitmap.save(`_doc/${name}`, {}, ({ target }: { target: string }) => {
      bitmap.clear()
      resolve(target)
    }, reject), reject)
    // #endif
  })
}

/**
 * Deletes all temporary images of the mini program, but not its stored files, which are in another folder. Does nothing
 * on other platforms: browsers only have them in memory, and the phone app's framework deletes them at every start.
 */
export function removeTempFile() {
  // #ifdef MP-WEIXIN
  const folder = wx.env.USER_DATA_PATH
  const files = uni.getFileSystemManager()
  const log = (result: unknown) => devLog('Temporary files', result)
  files.readdir({
    dirPath: folder,
    success: ({ files: names }: { files: string[] }) =>
      names.forEach(name => files.unlink({ filePath: `${folder}/${name}`, success: log, fail: log })),
    fail: log,
  })
  // #endif
}
