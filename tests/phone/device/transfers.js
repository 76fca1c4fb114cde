/** Requests, uploads and downloads. */

import { answers, createEvents } from './common.js'
import { files, getContent } from './files.js'

export const request = (url, options) => answers.offline ? Promise.reject(new Error('没有网络')) : fetch(url, options)

export function createUpload(url, options, done) {
  const form = new FormData()
  const parts = []
  const abortController = new AbortController()
  const upload = {
    ...createEvents(),
    setRequestHeader() {},
    addData: (name, value) => form.append(name, value),
    addFile: (path, { key }) => parts.push({ path, key }),
    abort: () => abortController.abort(),
    async start() {
      try {
        for (const { path, key } of parts)
          form.append(key, await (await fetch(getContent(path) ?? path)).blob(), path.split('/').pop())
        const response = await request(url, { method: 'POST', body: form, signal: abortController.signal })
        upload.responseText = await response.text()
        done(upload, response.status)
      }
      catch {
        done(upload, 0)
      }
    },
  }
  return upload
}

export function createDownload(url, { filename = '_doc/' } = {}, done) {
  const download = {
    ...createEvents(),
    setRequestHeader() {},
    abort() {},
    async start() {
      try {
        const response = await request(url)
        const reader = new FileReader()
        reader.readAsDataURL(await response.blob())
        await new Promise((read) => { reader.onload = read })
        download.filename = filename.endsWith('/') ? filename + new URL(url).pathname.split('/').pop() : filename
        files.set(download.filename, reader.result)
        done(download, response.status)
      }
      catch {
        done(download, 0)
      }
    },
  }
  return download
}
