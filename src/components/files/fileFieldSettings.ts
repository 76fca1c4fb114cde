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
  /** For customer pages. Uploads then have no token. */
  readonly isScanOpen?: boolean
  /** "inspection" stores files on the device if the network fails. The page has to upload them later. */
  readonly sourceType?: string
  /** Uses compact rows, for cards. */
  readonly isList?: boolean
  /** CSS style of the list, such as its background. */
  readonly customColor?: string
}

/** Settings that differ between the upload fields. */
export interface FileFieldSettings {
  /** Name of the field in error reports. */
  reportName: string
  /** Type of each file extension, such as "image" for ".png". */
  fileTypes: Record<string, string>
  uploadOptions?: UploadOptions
  /** Start of the file name if the chosen file has none, such as "拍摄" in "拍摄图片.png". */
  namePrefix: string
  /** Files that count towards the maximum number: images and videos, or all. Default: no maximum. */
  countedFiles?: 'media' | 'all'
  /** Returns the address to write on photos below the time, or false to write nothing. */
  getAddress: (shot: PhotoOrigin, isOnline: boolean) => Promise<string | false>
  /**
   * Converts an uploaded file for the parent. If set, the parent doesn't get files that are still uploading or have
   * failed.
   */
  convertUploaded?: (file: FileRecord) => FileRecord
  /** Removes a file from the field if its upload fails. */
  removesFailed?: boolean
  /** Error message if the backend rejects a file. Default: the message from the backend. */
  rejectionMessage?: string
  /** Title of the dialog that asks whether to delete a file. */
  deleteTitle?: string
  /** Lets the user open videos, and browse all images and videos of the field. Has no effect in WeCom. */
  showsAllMedia?: boolean
  /** Message if the device can't open a file. */
  unsupportedMessage?: string
}

export const attachmentSettings: FileFieldSettings = {
  reportName: 'AttachmentList',
  fileTypes,
  namePrefix: '拍摄',
  countedFiles: 'media',
  getAddress: getWatermarkAddress,
}

export const cameraSettings: FileFieldSettings = {
  reportName: 'ShotField',
  fileTypes: cameraFileTypes,
  uploadOptions: { omitsBrand: true },
  namePrefix: '拍摄',
  getAddress: getWatermarkAddress,
  convertUploaded: ({ full_url, url, original_name, fileType, fileTypeUrl, saveStatus, type, shot }) =>
    ({ id: null, full_url, url, original_name, fileType, fileTypeUrl, ...(saveStatus && { saveStatus, type, shot }) }),
  rejectionMessage: '文件上传失败',
  deleteTitle: '警告',
}

const commonPortalSettings = {
  namePrefix: '微信拍摄',
  getAddress: getLocationAddress,
  showsAllMedia: true,
  unsupportedMessage: '小程序暂不支持打开此类型文件，请至网页端查看',
}

export const portalSettings: FileFieldSettings = {
  ...commonPortalSettings,
  reportName: 'packageSinglePage/portal/components/AttachmentList',
  fileTypes,
  countedFiles: 'media',
}

export const photoSettings: FileFieldSettings = {
  ...commonPortalSettings,
  reportName: 'PhotoUpload',
  fileTypes: photoFileTypes,
  countedFiles: 'all',
}

export const imageSettings: FileFieldSettings = {
  reportName: 'packagePlanDevice/components/ImageUpload',
  fileTypes,
  uploadOptions: { to: 'goodsImage', omitsBrand: true, filename: '' },
  namePrefix: '拍摄',
  getAddress: async () => false,
  convertUploaded: ({ full_url }) => ({ url: full_url, full_url }),
  removesFailed: true,
}
