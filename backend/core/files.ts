import type { Buffer } from 'node:buffer'
import { extname } from 'node:path'

/** Content types of uploaded files that browsers may open. None of them can run scripts. */
const contentTypes: Record<string, string> = {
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
const documentExtensions = '.avi .rmvb .doc .docx .xls .xlsx .dwg .dwt .dws .dwf .ppt .pptx .zip .rar .psd .dxf .txt .igs .iges .stp .step .x_t .gbr .jdp .nc .eng .stl .prt'.split(' ')

export type Params = Record<string, any>

export interface StoredFile { path: string, content: Buffer }

/** Returns the extension of a file name, or undefined if such files can't be uploaded. */
export function getAllowedExtension(name = '') {
  const extension = extname(name).toLowerCase()
  return extension in contentTypes || documentExtensions.includes(extension) ? extension : undefined
}

/** Returns the response headers for an uploaded file. Browsers download documents instead of opening them. */
export function getFileHeaders(path: string): Record<string, string> {
  const type = contentTypes[extname(path)]
  return {
    'Content-Type': type ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
    ...(!type && { 'Content-Disposition': 'attachment' }),
  }
}

/** Parses the parameters of a request, which are JSON or a form with a file. */
export async function readParams(body: Buffer, contentType = ''): Promise<Params> {
  const parser = new Response(new Uint8Array(body), { headers: { 'content-type': contentType } })
  if (!contentType.startsWith('multipart/'))
    return parser.json().catch(() => ({}))
  const params: Params = {}
  ;(await parser.formData()).forEach((value, name) => { params[name] = value })
  return params
}
