/** Requests, uploads and downloads. */

import { answers, createEvents } from './common.js'
import { contentOf, files } from './files.js'

export const reach = (address, options) => answers.offline ? Promise.reject(new Error('没有网络')) : fetch(address, options)

export function createUpload(address, options, done) {
  const form = new FormData()
  const parts = []
  const stopped = new AbortController()
  const upload = {
    ...createEvents(),
    setRequestHeader() {},
    addData: (name, value) => form.append(name, value),
    addFile: (path, { key }) => parts.push({ path, key }),
    abort: () => stopped.abort(),
    async start() {
      try {
        for (const { path, key } of parts)
          form.append(key, await (await fetch(contentOf(path) ?? path)).blob(), path.split('/').pop())
        const answer = await reach(address, { method: 'POST', body: form, signal: stopped.signal })
        upload.responseText = await answer.text()
        done(upload, answer.status)
      }
      catch {
        done(upload, 0)
      }
    },
  }
  return upload
}

export function createDownload(address, { filename = '_doc/' } = {}, done) {
  const download = {
    ...createEvents(),
    setRequestHeader() {},
    abort() {},
    async start() {
      try {
        const answer = await reach(address)
        const reader = new FileReader()
        reader.readAsDataURL(await answer.blob())
        await new Promise((read) => { reader.onload = read })
        download.filename = filename + address.split('/').pop()
        files.set(download.filename, reader.result)
        done(download, answer.status)
      }
      catch {
        done(download, 0)
      }
    },
  }
  return download
}
