import type { Buffer } from 'node:buffer'
import { extname } from 'node:path'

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
const documents = '.avi .rmvb .doc .docx .xls .xlsx .dwg .dwt .dws .dwf .ppt .pptx .zip .rar .psd .dxf .txt .igs .iges .stp .step .x_t .gbr .jdp .nc .eng .stl .prt'.split(' ')

/** What a request sends. */
export type Params = Record<string, any>

export interface StoredFile { path: string, content: Buffer }

/** The file name's extension, or undefined when such files are not taken. */
export function extensionOf(name = '') {
  const extension = extname(name).toLowerCase()
  return extension in types || documents.includes(extension) ? extension : undefined
}

/** The headers with which an uploaded file is handed out. */
export function fileHeaders(path: string): Record<string, string> {
  const type = types[extname(path)]
  return {
    'Content-Type': type ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
    ...(!type && { 'Content-Disposition': 'attachment' }),
  }
}

/** The parameters of a request: JSON, or a form with a file. */
export async function readParams(body: Buffer, contentType = ''): Promise<Params> {
  const answer = new Response(new Uint8Array(body), { headers: { 'content-type': contentType } })
  if (!contentType.startsWith('multipart/'))
    return answer.json().catch(() => ({}))
  const params: Params = {}
  ;(await answer.formData()).forEach((value, name) => { params[name] = value })
  return params
}
