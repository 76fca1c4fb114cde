import { UserError } from '@/utils/userError'
import { getUsablePath } from './fileStore'
import { openTab, platform } from './system'
// #ifdef H5
import { loadFile } from './browserFiles'
// #endif

interface Upload {
  url: string
  path: string
  /** Called when the upload starts, because the signature in these fields expires. */
  fields: () => Record<string, string | number>
  /** Resolves when the form that needs the file has closed. The upload is then aborted, so that others can start. */
  formClosed?: Promise<void>
}

/** An upload or download is aborted after this time without progress (ms). */
const stallTimeout = 60_000
/** Total time limit (ms). Long, because large files take a while on a slow network. */
const timeout = 3_600_000
/** Lowest expected speed of a connection (bytes per ms). */
const minSpeed = 10

interface Callbacks<Result> {
  success: (result: Result) => void
  fail: (reason: unknown) => void
  complete: () => void
}

/** Runs an upload or download. Rejects if it makes no progress, or when `canceled` resolves. */
async function transfer<Result>(
  start: (callbacks: Callbacks<Result>) => UniApp.UploadTask | UniApp.DownloadTask,
  canceled?: Promise<void>,
): Promise<Result> {
  try {
    return await new Promise<Result>((resolve, reject) => {
      let timer: ReturnType<typeof setTimeout>
      const task = start({ success: resolve, fail: reject, complete: () => clearTimeout(timer) })
      // Reject first, because the phone app may not report aborted transfers.
      const abort = (reason: Error) => {
        reject(reason)
        task.abort()
      }
      const restartTimer = (time: number) => {
        clearTimeout(timer)
        // After a pause in the background, this timer can run before the error that WeChat reports. Wait for the error.
        timer = setTimeout(() => { timer = setTimeout(abort, 1000, new UserError('网络超时')) }, time)
      }
      restartTimer(stallTimeout)
      // Android reports the full progress of an upload at once, and nothing while it sends the file.
      task.onProgressUpdate((event: { progress: number, totalBytesExpectedToSend?: number }) =>
        restartTimer(event.progress < 100 ? stallTimeout : stallTimeout + (event.totalBytesExpectedToSend ?? 0) / minSpeed))
      canceled?.then(() => abort(new Error('Canceled')))
    })
  }
  catch (reason) {
    // While the user is in another app, WeChat ends all transfers and rejects new ones.
    if (!(reason as { errMsg?: string }).errMsg?.includes('interrupted'))
      throw reason
    await new Promise(resolve => setTimeout(resolve, 1000))
    return transfer(start, canceled)
  }
}

/**
 * At most three uploads run at a time, not counting direct calls of `uploadNow`. Browsers open up to six connections to
 * a server, and pages and other requests need the rest.
 */
let freeSlots = 3
const queue: (() => void)[] = []

/** Like `uploadNow`, but waits until fewer than three uploads are running. */
export async function uploadWhenFree(upload: Upload) {
  if (freeSlots)
    freeSlots--
  else
    await new Promise<void>(resolve => queue.push(resolve))
  try {
    return await uploadNow(upload)
  }
  finally {
    const next = queue.shift()
    next ? next() : freeSlots++
  }
}

/**
 * Uploads a file as the form field "file". Resolves with any HTTP response, including errors. Rejects if there is
 * none, or if the file can't be read.
 */
export async function uploadNow({ url, path, fields, formClosed }: Upload) {
  const filePath = await getUsablePath(path)
  const source = {
    filePath,
    // #ifdef H5
    file: await loadFile(filePath),
    // #endif
  }
  const { statusCode, data } = await transfer<UniApp.UploadFileSuccessCallbackResult>(callbacks =>
    uni.uploadFile({ ...source, url, name: 'file', formData: fields(), timeout, ...callbacks }), formClosed)
  return { status: statusCode, body: data }
}

/** Whether an error means that the platform's space for temporary files is full. */
export const isTemporaryStorageFull = (reason: any) => [reason?.errno, reason?.errCode].includes(603300)

/** Downloads a file and returns its path on the device. In the browser, returns the URL for `openDocument`. */
export async function downloadFile(url: string): Promise<string> {
  // #ifdef H5
  // The browser downloads the file when it opens the URL, and shows an error if the file doesn't exist. A request at
  // this point would delay the new tab, which iPhones only allow directly after a tap.
  return url
  // #endif
  // #ifdef APP-PLUS
  // On Android, `uni.downloadFile` returns a wrong path if the URL contains encoded characters. So save under a new name.
  const [urlPath] = url.split('?')
  if (plus.os.name === 'Android' && encodeURI(urlPath) !== urlPath) {
    const filename = `_doc/uniapp_temp_downloads/${Date.now()}${/\.\w+$/.exec(urlPath)?.[0] ?? ''}`
    const options = { filename, timeout: stallTimeout / 1000, retry: 0 }
    return new Promise((resolve, reject) => {
      plus.downloader.createDownload(url, options, (download, status) => {
        status === 200 ? resolve(download.filename!) : reject(new Error(`download:fail ${status}`))
      }).start()
    })
  }
  // #endif
  // #ifndef H5
  // WeChat aborts downloads after a minute by default. The phone app only aborts stalled ones.
  const { statusCode, tempFilePath } = platform === 'app'
    ? await uni.downloadFile({ url })
    : await transfer<UniApp.DownloadSuccessData>(callbacks => uni.downloadFile({ url, timeout, ...callbacks }))
  if (statusCode !== 200)
    throw new Error(`download:fail ${statusCode}`)
  return tempFilePath
  // #endif
}

/**
 * Opens a file. Rejects if the device has no app for it, or if the browser blocks the new tab. `fileType` is an
 * extension such as "pdf". Pass it for downloaded files, because their path doesn't always have one.
 */
export async function openDocument(path: string, fileType?: string) {
  // #ifdef H5
  openTab(path)
  // #endif
  // #ifndef H5
  await new Promise((success, fail) => uni.openDocument({ filePath: path, fileType: fileType as 'pdf', showMenu: true, success, fail }))
  // #endif
}
