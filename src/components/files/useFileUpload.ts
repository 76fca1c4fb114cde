import { onScopeDispose } from 'vue'
import { uploadChosenFile } from '@/app/files'
import { UploadRejected } from '@/app/upload'
import { useLocalFileListener } from '@/behaviors/localFileListener'
import { removeTemporaryFile, saveFile } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import { getNetworkType } from '@/host/network'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { UserError } from '@/utils/userError'
import type { FileFieldProps, FileFieldSettings } from './fileFieldSettings'
import { getFileType } from './fileRow'
import type { FileRow } from './fileRow'

/** Uploads or stores a file, and returns the changes to its record. */
type SendFile = (row: FileRow) => Promise<Partial<FileRecord>>

/** Uploads chosen files, or stores them on the device while there is no network. */
export function useFileUpload(props: FileFieldProps, settings: FileFieldSettings, isPending: (row: FileRow) => boolean) {
  const notifyStored = useLocalFileListener()

  const closed = new Promise<void>(onScopeDispose)
  /**
   * Deletes the temporary files when the form closes. Not right after the upload, because a draft may be storing the
   * file at the same time.
   */
  const deleteOnClose = (chosen: ChosenFile[]) => closed.then(() => chosen.forEach(({ url }) => removeTemporaryFile(url)))

  function createUpload(address: string | false): SendFile {
    return async ({ chosen, record }) => {
      const { url, full_url, size } = await uploadChosenFile(chosen!, address, settings.page, { filename: record.original_name, isScanOpen: props.isScanOpen, closed, ...settings.upload })
      return { url, full_url, file_size: size, ...getFileType(full_url, settings) }
    }
  }

  const storeFile: SendFile = async ({ chosen }) => {
    const path = await saveFile(chosen!.url).catch((reason) => {
      console.error(reason)
      throw new UserError('文件上传失败')
    })
    notifyStored(path, chosen!.shot)
    return { url: path, full_url: path, file_size: chosen!.size, ...getFileType(path, settings), saveStatus: 'storage', shot: chosen!.shot }
  }

  /** Returns how to send files that were chosen together. Photos among them get the same address. */
  async function getSendFunction(shot: PhotoOrigin = { time: Date.now() }): Promise<SendFile> {
    const isOnline = await getNetworkType().catch(() => 'unknown') !== 'none'
    const address = await settings.address(shot, isOnline)
    const canStore = props.sourceType === 'inspection'
    if (canStore && !isOnline)
      return storeFile
    const uploadFile = createUpload(address)
    if (!canStore)
      return uploadFile
    // The network type doesn't show whether the connection works. If the upload fails, store the file instead.
    return row => uploadFile(row).catch((reason) => {
      if (reason instanceof UploadRejected || !isPending(row))
        throw reason
      return storeFile(row)
    })
  }

  return { findWay: getSendFunction, keep: storeFile, letGo: deleteOnClose }
}
