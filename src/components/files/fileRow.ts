import { withScheme } from '@/app/upload'
import { isStored } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { getLastname, matchFileType, matchFileTypeUrl } from '@/utils/fileKinds'
import type { FileFace } from './fileFaces'

/** File in an upload field, whether or not it is uploaded yet. */
export interface FileRow {
  key: number
  record: FileRecord
  /** File that the user has chosen. Kept so that the upload can be retried. */
  chosen?: ChosenFile
  /** Error message if the upload has failed. */
  failure?: string
}

let keys = 0

export const isUnfinished = ({ status }: FileRecord) => status === 'uploading' || status === 'error'

export const kindOf = (path: string, { kinds }: FileFace) => ({ fileType: matchFileType(path, kinds), fileTypeUrl: matchFileTypeUrl(path, kinds) })

/** Creates the row of a file that is part of the field's value. */
export function storedRow(given: FileRecord & { size?: number }, face: FileFace, key = keys++): FileRow {
  const { id, url = '', original_name, type, shot } = given
  const address = given.full_url || url
  const isKept = isStored(url)
  const record: FileRecord = {
    id,
    url,
    full_url: isKept ? address : withScheme(address, 'https://'),
    original_name,
    file_size: given.file_size ?? given.size,
    ...kindOf(url, face),
    ...(isKept && { type, shot, saveStatus: 'storage', status: 'done' }),
    // The app was closed during the upload, so the chosen file is no longer available.
    ...(isUnfinished(given) && { status: 'error' }),
  }
  return { key, record }
}

/** Creates the row of a file that the user has just chosen, or taken with the camera. */
export function chosenRow(file: ChosenFile, face: FileFace, shot?: PhotoOrigin): FileRow {
  const extension = getLastname(file.url)
  const type = !file.type && /^\.(?:mp4|avi|mov)$/i.test(extension) ? 'video' : file.type
  const name = type === 'video' ? '视频.mp4' : `图片${extension.startsWith('.') ? extension : '.png'}`
  const chosen = { ...file, type }
  const record: FileRecord = {
    ...chosen,
    full_url: file.url,
    original_name: file.name || face.taken + name,
    ...kindOf(file.url, face),
    status: 'uploading',
  }
  return { key: keys++, chosen: { ...chosen, shot }, record }
}

const isMedium = (kind?: string) => kind === 'image' || kind === 'video'

export const mostFiles = 50

export function isTooMany(rows: FileRow[], chosen: ChosenFile[], { limited }: FileFace) {
  if (!limited || (limited === 'media' && !chosen.some(({ type }) => isMedium(type))))
    return false
  const counted = limited === 'all' ? rows : rows.filter(({ record }) => isMedium(record.fileType))
  return counted.length + chosen.length > mostFiles
}
