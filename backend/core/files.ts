import type { Buffer } from 'node:buffer'
import { extname } from 'node:path'

/** Content types of uploaded files that browsers may open. Don't add HTML or SVG, because they can contain scripts. */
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
/** Extensions of uploaded files that browsers download instead of opening them. */
const downloadExtensions = '.avi .rmvb .doc .docx .xls .xlsx .dwg .dwt .dws .dwf .ppt .pptx .zip .rar .psd .dxf .txt .igs .iges .stp .step .x_t .gbr .jdp .nc .eng .stl .prt'.split(' ')

export interface StoredFile { path: string, content: Buffer }

/** Returns the extension of a file name, or undefined if such files can't be uploaded. */
export function getAllowedExtension(name = '') {
  const extension = extname(name).toLowerCase()
  return extension in contentTypes || downloadExtensions.includes(extension) ? extension : undefined
}

/** Returns the response headers for an uploaded file. */
export function getFileHeaders(path: string): Record<string, string> {
  const type = contentTypes[extname(path)]
  return {
    'Content-Type': type ?? 'application/octet-stream',
    'X-Content-Type-Options': 'nosniff',
    ...(!type && { 'Content-Disposition': 'attachment' }),
  }
}
