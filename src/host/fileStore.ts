import { devLog } from '@/utils/devLog'
// #ifdef H5
import { fileAt, forget, pathOf } from './browserFiles'
import { Explained } from '@/utils/explained'
// #endif

/** What the path of every kept file contains: by it one knows the files that are still to be sent. */
const mark = '//store'

export const isStored = (path = '') => path.includes(mark)

// #ifdef APP-PLUS
const appPrefix = 'app://store/'
// #endif

// #ifdef H5
const browserPrefix = 'browser://store/'

/** What takes the place of a file where the browser refuses that: iPhones do so in private windows, and now and then elsewhere. */
interface Kept { name: string, type: string, bytes: ArrayBuffer }

/** Under which paths of this page kept files are shown. */
const opened = new Map<string, string>()

/** Runs one request on the browser's store of kept files. */
async function inStore<T>(mode: IDBTransactionMode, ask: (store: IDBObjectStore) => IDBRequest<T>) {
  const settled = <R>(request: IDBRequest<R>) => new Promise<R>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
  const opening = indexedDB.open('files', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('kept')
  const database = await settled(opening)
  try {
    return await settled(ask(database.transaction('kept', mode).objectStore('kept')))
  }
  finally {
    database.close()
  }
}
// #endif

/** Keeps a temporary file over a restart and answers the path of the copy. */
export async function saveFile(path: string): Promise<string> {
  // #ifdef H5
  const file = await fileAt(path)
  const kept = `${browserPrefix}${Date.now()}-${Math.random().toString(36).slice(2)}-${file.name}`
  await inStore('readwrite', store => store.put(file, kept)).catch(async () => {
    const record: Kept = { name: file.name, type: file.type, bytes: await new Response(file).arrayBuffer() }
    await inStore('readwrite', store => store.put(record, kept))
  })
  return kept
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

/** A path under which the device can show, read and send a file; kept ones must be asked for theirs. */
export async function openStored(path: string): Promise<string> {
  // #ifdef H5
  if (path.startsWith(browserPrefix)) {
    if (opened.has(path))
      return opened.get(path)!
    const kept = await inStore<Kept | File | undefined>('readonly', store => store.get(path))
    if (!kept)
      throw new Explained('此文件已不在本机上')
    opened.set(path, opened.get(path) ?? pathOf(kept instanceof File ? kept : new File([kept.bytes], kept.name, { type: kept.type })))
    return opened.get(path)!
  }
  // #endif
  // #ifdef APP-PLUS
  if (path.startsWith(appPrefix))
    return path.slice(appPrefix.length)
  // #endif
  return path
}

/** Drops a kept file, once it has been sent or is no longer wanted. */
export async function removeStored(path: string) {
  // #ifdef H5
  await inStore('readwrite', store => store.delete(path))
  if (opened.has(path))
    forget(opened.get(path)!)
  opened.delete(path)
  // #endif
  // #ifndef H5
  await uni.removeSavedFile({ filePath: await openStored(path) })
  // #endif
}

/** At the start of the app: the kept files that no open form shows. */
export async function keptBefore(): Promise<string[]> {
  // #ifdef H5
  // Another window may have a form open: what has lain there for a week is out of its hands, too.
  const lastWeek = Date.now() - 7 * 24 * 3600 * 1000
  const paths = await inStore('readonly', store => store.getAllKeys()) as string[]
  return paths.filter(path => Number.parseInt(path.slice(browserPrefix.length)) < lastWeek)
  // #endif
  // #ifndef H5
  const { fileList } = await new Promise<UniApp.GetSavedFileListSuccess>((success, fail) => uni.getSavedFileList({ success, fail }))
  return fileList.map(({ filePath }) => filePath)
  // #endif
}

/** Gives the room of a temporary file back, if the app has made it: an album is not its own, but iPhones hand out copies. */
export function removeTemporary(path: string) {
  // #ifdef H5
  forget(path)
  // #endif
  // #ifdef MP-WEIXIN
  if (path.startsWith(wx.env.USER_DATA_PATH))
    uni.getFileSystemManager().unlink({ filePath: path, fail: (reason: unknown) => devLog('临时文件', reason) })
  // #endif
  // #ifdef APP-PLUS
  if (/uniapp_temp\w*\/(?:canvas|camera|gallery)\//.test(path))
    uni.removeSavedFile({ filePath: path, fail: (reason: unknown) => devLog('临时文件', reason) })
  // #endif
}

let written = 0

/** Makes a temporary file of a picture that came as a `data:` address. */
export function writePicture(address: string): Promise<string> {
  // Photos of one batch are written within the same millisecond.
  const name = `${Date.now()}_${written++}.${/^data:image\/png/.test(address) ? 'png' : 'jpg'}`
  return new Promise((resolve, reject) => {
    // #ifdef MP-WEIXIN
    const filePath = `${wx.env.USER_DATA_PATH}/${name}`
    const data = address.slice(address.indexOf(',') + 1)
    uni.getFileSystemManager().writeFile({ filePath, data, encoding: 'base64', success: () => resolve(filePath), fail: reject })
    // #endif
    // #ifdef APP-PLUS
    const bitmap = new plus.nativeObj!.Bitmap!(name)
    bitmap.loadBase64Data(address, () => bitmap.save(`_doc/${name}`, {}, ({ target }: { target: string }) => {
      bitmap.clear()
      resolve(target)
    }, reject), reject)
    // #endif
  })
}

/** Empties the folder of stamped pictures; on phones the framework does so at each start. Kept files lie elsewhere. */
export function removeTempFile() {
  // #ifdef MP-WEIXIN
  const folder = wx.env.USER_DATA_PATH
  const files = uni.getFileSystemManager()
  const log = (result: unknown) => devLog('临时文件', result)
  files.readdir({
    dirPath: folder,
    success: ({ files: names }: { files: string[] }) =>
      names.forEach(name => files.unlink({ filePath: `${folder}/${name}`, success: log, fail: log })),
    fail: log,
  })
  // #endif
  void devLog
}
