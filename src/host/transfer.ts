import { Explained } from '@/utils/explained'
import { openStored } from './fileStore'
// #ifdef H5
import { fileAt } from './browserFiles'
// #endif

interface Upload {
  url: string
  path: string
  /** Signed when its turn has come: that holds for a while only. */
  fields: () => Record<string, string | number>
  /** Once the form has closed that waits for the file, it leaves the line to others. */
  closed?: Promise<void>
}

/** An upload that has not moved for so long is given up; a large file on a slow line may take its time. */
const patience = 60_000
const longest = 3_600_000

/** Browsers have six connections to a host: behind more files, pages and answers would wait as well. */
let free = 3
const waiting: (() => void)[] = []

/** The same as `sendNow`, once a line is free. */
export async function sendFile(upload: Upload) {
  if (free)
    free--
  else
    await new Promise<void>(resolve => waiting.push(resolve))
  try {
    return await sendNow(upload)
  }
  finally {
    const next = waiting.shift()
    next ? next() : free++
  }
}

/** Sends a file as the part "file" of a form; rejects with the transport's error only when there is no answer. */
export async function sendNow({ url, path, fields, closed }: Upload) {
  const filePath = await openStored(path)
  const source = {
    filePath,
    // #ifdef H5
    file: await fileAt(filePath),
    // #endif
  }
  return new Promise<{ status: number, body: string }>((resolve, reject) => {
    let timer: ReturnType<typeof setTimeout>
    const task = uni.uploadFile({
      ...source,
      url,
      name: 'file',
      formData: fields(),
      timeout: longest,
      success: ({ statusCode, data }) => resolve({ status: statusCode, body: data }),
      fail: reject,
      complete: () => clearTimeout(timer),
    })
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        reject(new Explained('网络超时'))
        task.abort()
      }, patience)
    }
    wait()
    task.onProgressUpdate(wait)
    closed?.then(() => task.abort())
  })
}

/** What the platform says when its space for temporary files is used up. */
export const isSpaceFull = (reason: any) => [reason?.errno, reason?.errCode].includes(603300)

/** Fetches a file and answers its path on the device; `openDocument` shows it. */
export async function downloadFile(url: string): Promise<string> {
  // #ifdef H5
  // The browser fetches it, and says itself when there is none. A look from here would come between
  // the tap and the new tab, which iPhones then refuse.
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

/** Rejects when the device has nothing that can show the file. */
export async function openDocument(path: string) {
  // #ifdef H5
  const tab = window.open(path)
  if (!tab)
    throw new Error('openDocument:fail blocked')
  tab.opener = null
  // #endif
  // #ifndef H5
  await new Promise((success, fail) => uni.openDocument({ filePath: path, showMenu: true, success, fail }))
  // #endif
}
