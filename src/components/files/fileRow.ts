import { withScheme } from '@/app/upload'
import { isStored } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { getLastname, matchFileType, matchFileTypeUrl } from '@/utils/fileKinds'
import type { FileFace } from './fileFaces'

/** One file of an upload field, from its choice on. */
export interface FileRow {
  key: number
  record: FileRecord
  /** What was chosen, for another try. */
  chosen?: ChosenFile
  /** Why it has not been sent. */
  failure?: string
}

let keys = 0

export const isUnfinished = ({ status }: FileRecord) => status === 'uploading' || status === 'error'

export const kindOf = (path: string, { kinds }: FileFace) => ({ fileType: matchFileType(path, kinds), fileTypeUrl: matchFileTypeUrl(path, kinds) })

/** The row of a file that the field's owner hands in. */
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
    // The app was closed during the upload: what was chosen is out of reach.
    ...(isUnfinished(given) && { status: 'error' }),
  }
  return { key, record }
}

/** The row of a file that has just been chosen or taken. */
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
