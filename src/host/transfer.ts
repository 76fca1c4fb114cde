import { UserError } from '@/utils/userError'
import { getUsablePath } from './fileStore'
// #ifdef H5
import { loadFile } from './browserFiles'
import { openTab } from './system'
// #endif

interface Upload {
  url: string
  path: string
  /** Called when the upload starts, because the signature in these fields expires. */
  fields: () => Record<string, string | number>
  /** Resolves when the form that needs the file has closed. The upload is then aborted, so that others can start. */
  formClosed?: Promise<void>
}

/** An upload is aborted after this time without progress (ms). */
const stallTimeout = 60_000
/** Total time limit (ms). Long, because large files take a while on a slow network. */
const totalTimeout = 3_600_000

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
  return new Promise<{ status: number, body: string }>((resolve, reject) => {
    let timer: ReturnType<typeof setTimeout>
    const task = uni.uploadFile({
      ...source,
      url,
      name: 'file',
      formData: fields(),
      timeout: totalTimeout,
      success: ({ statusCode, data }) => resolve({ status: statusCode, body: data }),
      fail: reject,
      complete: () => clearTimeout(timer),
    })
    const restartTimer = () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        reject(new UserError('网络超时'))
        task.abort()
      }, stallTimeout)
    }
    restartTimer()
    task.onProgressUpdate(restartTimer)
    formClosed?.then(() => task.abort())
  })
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
  // #ifndef H5
  return new Promise((resolve, reject) => uni.downloadFile({
    url,
    success: ({ statusCode, tempFilePath }) => statusCode === 200 ? resolve(tempFilePath) : reject(new Error(`download:fail ${statusCode}`)),
    fail: reject,
  }))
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
