import { getLocationAddress, photoAddress } from '@/app/photos'
import type { UploadOptions } from '@/app/upload'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { allKinds, cameraKinds, photoKinds } from '@/utils/fileKinds'

/** What every upload field can be given. */
export interface FileFieldProps {
  /** the files or their JSON text */
  readonly value?: FileRecord[] | string | null
  readonly name?: string
  readonly disabled?: boolean
  /** False for a list that is only looked at. */
  readonly canUpload?: boolean
  /** The extensions that are taken, joined by ","; empty for all. */
  readonly accept?: string
  /** The page was opened by a scanned code: files go up without a sign-in. */
  readonly isScanOpen?: boolean
  /** "inspection": without a network files are kept on the device, and the page sends them later. */
  readonly sourceType?: string
  /** Compact rows, for cards. */
  readonly isList?: boolean
  /** the style of the rows' box */
  readonly customColor?: string
}

/** What sets the five upload fields apart. */
export interface FileFace {
  /** How reports to the backend name the field. */
  page: string
  kinds: Record<string, string>
  upload?: UploadOptions
  /** Comes before "图片" and "视频" in the names of files that have none. */
  taken: string
  /** Which files count for the limit of 50. */
  limited?: 'media' | 'all'
  /** What is written on photos beside the time; false for no stamp at all. */
  address: (shot: PhotoOrigin, isOnline: boolean) => Promise<string | false>
  /** The field's owner hears of a file only once it has been sent, and gets it in this shape. */
  whenSent?: (file: FileRecord) => FileRecord
  /** A file that could not be sent leaves the field. */
  dropsFailed?: boolean
  /** What the user reads in place of the backend's reason for a refusal. */
  refusal?: string
  removalTitle?: string
  /** A tap on a picture shows it among all others of the field. */
  showsAll?: boolean
  unreadable?: string
}

export const attachmentFace: FileFace = {
  page: 'AttachmentList',
  kinds: allKinds,
  taken: '拍摄',
  limited: 'media',
  address: photoAddress,
}

export const shotFace: FileFace = {
  page: 'ShotField',
  kinds: cameraKinds,
  upload: { unbranded: true },
  taken: '拍摄',
  address: photoAddress,
  whenSent: ({ full_url, url, original_name, fileType, fileTypeUrl, saveStatus, type, shot }) =>
    ({ id: null, full_url, url, original_name, fileType, fileTypeUrl, ...(saveStatus && { saveStatus, type, shot }) }),
  refusal: '文件上传失败',
  removalTitle: '警告',
}

const portal = { taken: '微信拍摄', address: getLocationAddress, showsAll: true, unreadable: '小程序暂不支持打开此类型文件，请至网页端查看' }

export const portalFace: FileFace = {
  ...portal,
  page: 'packageSinglePage/portal/components/AttachmentList',
  kinds: allKinds,
  limited: 'media',
}

export const photoFace: FileFace = {
  ...portal,
  page: 'PhotoUpload',
  kinds: photoKinds,
  limited: 'all',
}

export const imageFace: FileFace = {
  page: 'packagePlanDevice/components/ImageUpload',
  kinds: allKinds,
  upload: { to: 'goodsPicture', unbranded: true, filename: '' },
  taken: '拍摄',
  address: async () => false,
  whenSent: ({ full_url }) => ({ url: full_url, full_url }),
  dropsFailed: true,
}
