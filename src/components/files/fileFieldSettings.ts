import { getLocationAddress, getWatermarkAddress } from '@/app/photos'
import type { UploadOptions } from '@/app/upload'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { cameraFileTypes, fileTypes, photoFileTypes } from '@/utils/fileTypes'

/** Props of the upload fields. */
export interface FileFieldProps {
  /** List of files, or its JSON text. */
  readonly value?: FileRecord[] | string | null
  readonly name?: string
  readonly disabled?: boolean
  /** If false, the field is read-only. */
  readonly canUpload?: boolean
  /** Allowed file extensions, separated by ",". An empty text allows all. */
  readonly accept?: string
  /** For pages that were opened by QR code. Uploads then have no token. */
  readonly isScanOpen?: boolean
  /** "inspection" stores files on the device if the network fails. The page has to upload them later. */
  readonly sourceType?: string
  /** Uses smaller rows, for cards. */
  readonly isList?: boolean
  /** CSS style of the list, such as its background. */
  readonly customColor?: string
}

/** Settings that differ between the upload fields. */
export interface FileFieldSettings {
  /** Name of the field in error reports. */
  page: string
  kinds: Record<string, string>
  upload?: UploadOptions
  /** Start of the file name if the chosen file has none, such as "拍摄" in "拍摄图片.png". */
  taken: string
  /** Files that count towards the maximum number: images and videos, or all. Default: no maximum. */
  limited?: 'media' | 'all'
  /** Returns the address to write on photos below the time, or false to write nothing. */
  address: (shot: PhotoOrigin, isOnline: boolean) => Promise<string | false>
  /**
   * Converts an uploaded file for the parent. If set, the parent doesn't get files that are still uploading or have
   * failed.
   */
  whenSent?: (file: FileRecord) => FileRecord
  /** Removes a file from the field if its upload fails. */
  dropsFailed?: boolean
  /** Error message if the backend rejects a file. Default: the message from the backend. */
  refusal?: string
  removalTitle?: string
  /**
   * Lets the user browse all images and videos of the field after a tap on one. Default: only opens the tapped image.
   */
  showsAll?: boolean
  unreadable?: string
}

export const attachmentSettings: FileFieldSettings = {
  page: 'AttachmentList',
  kinds: fileTypes,
  taken: '拍摄',
  limited: 'media',
  address: getWatermarkAddress,
}

export const cameraSettings: FileFieldSettings = {
  page: 'ShotField',
  kinds: cameraFileTypes,
  upload: { unbranded: true },
  taken: '拍摄',
  address: getWatermarkAddress,
  whenSent: ({ full_url, url, original_name, fileType, fileTypeUrl, saveStatus, type, shot }) =>
    ({ id: null, full_url, url, original_name, fileType, fileTypeUrl, ...(saveStatus && { saveStatus, type, shot }) }),
  refusal: '文件上传失败',
  removalTitle: '警告',
}

const commonPortalSettings = { taken: '微信拍摄', address: getLocationAddress, showsAll: true, unreadable: '小程序暂不支持打开此类型文件，请至网页端查看' }

export const portalSettings: FileFieldSettings = {
  ...commonPortalSettings,
  page: 'packageSinglePage/portal/components/AttachmentList',
  kinds: fileTypes,
  limited: 'media',
}

export const photoSettings: FileFieldSettings = {
  ...commonPortalSettings,
  page: 'PhotoUpload',
  kinds: photoFileTypes,
  limited: 'all',
}

export const imageSettings: FileFieldSettings = {
  page: 'packagePlanDevice/components/ImageUpload',
  kinds: fileTypes,
  upload: { to: 'goodsPicture', unbranded: true, filename: '' },
  taken: '拍摄',
  address: async () => false,
  whenSent: ({ full_url }) => ({ url: full_url, full_url }),
  dropsFailed: true,
}
