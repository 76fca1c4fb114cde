/*
 * Parses upload requests, stores their files and chooses the headers for handing them out again.
 * `readForm` produces params of the shape in which `takeFile` looks for `file`. `takeFile` then
 * adds an entry to `store.file` under a random URL that keeps the extension, and `fileHeaders`
 * needs nothing but that extension.
 */
import { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import { assetScheme } from '../pictures'
import { refuse } from './answer'
import type { Params } from './answer'
import type { Context } from './context'

/** What may be uploaded, and as what it is handed out. Nothing here can run a script in the browser that opens it. */
const types: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.bmp': 'image/bmp',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.pdf': 'application/pdf',
}
const documents = new Set('.avi .rmvb .doc .docx .xls .xlsx .dwg .dwt .dws .dwf .ppt .pptx .zip .rar .psd .dxf .txt .igs .iges .stp .step .x_t .gbr .jdp .nc .eng .stl .prt'.split(' '))

export const uploadPaths = ['/upload/file', '/upload/img', '/upload/upload_goods_avatar', '/upload/update_avatar']

export interface StoredFile { path: string, content: Buffer }

export async function readForm(body: Buffer, contentType: string): Promise<Params> {
  const form = await new Response(new Uint8Array(body), { headers: { 'content-type': contentType } }).formData()
  const params: Params = {}
  // If a field name occurs twice, the last value wins.
  form.forEach((value, name) => { params[name] = value })
  return params
}

export async function takeFile(context: Context) {
  const { store, path, params } = context
  const file: File = params.file instanceof File ? params.file : refuse('没有收到文件')
  // Pages opened by a scanned code upload without a token.
  if (params.token || path === '/upload/update_avatar')
    void context.user

  // The form's `filename` goes before the file's own name. For the `filename` "scan" and a file
  // "A.PNG" the result is ".png", because "scan" has no accepted extension.
  const extension = [params.filename, file.name].map(name => extname(name ?? '').toLowerCase()).find(name => types[name] || documents.has(name))
  if (!extension)
    refuse('不支持上传此类型的文件')
  const url = `/files/${randomUUID()}${extension}`
  store.file.push({ path: url, content: Buffer.from(await file.arrayBuffer()) })
  const full_url = assetScheme + url
  if (path === '/upload/update_avatar')
    context.user.avatar = full_url
  return { data: { url, full_url, size: file.size } }
}

/** The headers with which an uploaded file is handed out. */
export function fileHeaders(path: string): Record<string, string> {
  // Extensions in `documents` have no entry in `types`, so a .docx gets the generic type and is
  // downloaded, while a .pdf may open in the browser.
  const type = types[extname(path)]
  return {
    'Content-Type': type ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
    ...(!type && { 'Content-Disposition': 'attachment' }),
  }
}
