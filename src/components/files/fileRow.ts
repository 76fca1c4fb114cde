import { withScheme } from '@/app/upload'
import { isStored } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { getLastname, matchFileType, matchFileTypeUrl } from '@/utils/fileTypes'
import type { FileFieldSettings } from './fileFieldSettings'

/** File in an upload field, whether or not it is uploaded yet. */
export interface FileRow {
  key: number
  record: FileRecord
  /** File that the user has chosen. Needed to retry the upload. */
  chosenFile?: ChosenFile
  /** Error message if the upload has failed. */
  error?: string
}

let nextKey = 0

export const isUnfinished = ({ status }: FileRecord) => status === 'uploading' || status === 'error'

export function getFileType(path: string, { fileTypes }: FileFieldSettings) {
  return { fileType: matchFileType(path, fileTypes), fileTypeUrl: matchFileTypeUrl(path, fileTypes) }
}

/** Creates the row of a file that is part of the field's value. */
export function createRowFromValue(file: FileRecord & { size?: number }, settings: FileFieldSettings, key = nextKey++): FileRow {
  const { id, url = '', original_name, type, shot } = file
  const fullUrl = file.full_url || url
  const isOnDevice = isStored(url)
  const record: FileRecord = {
    id,
    url,
    full_url: isOnDevice ? fullUrl : withScheme(fullUrl, 'https://'),
    original_name,
    file_size: file.file_size ?? file.size,
    ...getFileType(url, settings),
    ...(isOnDevice && { type, shot, saveStatus: 'storage', status: 'done' }),
    // The upload can't continue, because the chosen file is no longer available.
    ...(isUnfinished(file) && { status: 'error' }),
  }
  return { key, record }
}

/** Creates the row of a file that the user has just chosen, or taken with the camera. */
export function createChosenRow(file: ChosenFile, settings: FileFieldSettings, shot?: PhotoOrigin): FileRow {
  const extension = getLastname(file.url)
  const type = !file.type && /^\.(?:mp4|avi|mov)$/i.test(extension) ? 'video' : file.type
  const defaultName = type === 'video' ? '视频.mp4' : `图片${extension.startsWith('.') ? extension : '.png'}`
  const chosenFile = { ...file, type }
  const record: FileRecord = {
    ...chosenFile,
    full_url: file.url,
    original_name: file.name || settings.namePrefix + defaultName,
    ...getFileType(file.url, settings),
    status: 'uploading',
  }
  return { key: nextKey++, chosenFile: { ...chosenFile, shot }, record }
}

const isMedia = (kind?: string) => kind === 'image' || kind === 'video'

export const maxFiles = 50

export function hasTooMany(rows: FileRow[], chosenFiles: ChosenFile[], { countedFiles }: FileFieldSettings) {
  if (!countedFiles || (countedFiles === 'media' && !chosenFiles.some(({ type }) => isMedia(type))))
    return false
  const countedRows = countedFiles === 'all' ? rows : rows.filter(({ record }) => isMedia(record.fileType))
  return countedRows.length + chosenFiles.length > maxFiles
}
