import { onScopeDispose } from 'vue'
import { uploadChosenFile } from '@/app/files'
import { UploadRejected } from '@/app/upload'
import { useLocalFileListener } from '@/behaviors/localFileListener'
import { discardFile, saveFile } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import { getNetworkType } from '@/host/network'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { UserError } from '@/utils/userError'
import type { FileFieldProps, FileFieldSettings } from './fileFieldSettings'
import { getFileType } from './fileRow'
import type { FileRow } from './fileRow'

/** Uploads or stores a file, and returns the changes to its record. */
type SendFile = (row: FileRow) => Promise<Partial<FileRecord>>

/**
 * Provides functions to upload chosen files or store them on the device, and to delete the temporary files when the
 * form closes.
 */
export function useFileUpload(props: FileFieldProps, settings: FileFieldSettings, isPending: (row: FileRow) => boolean) {
  const notifyStored = useLocalFileListener()

  const formClosed = new Promise<void>(onScopeDispose)
  /**
   * Deletes the temporary files when the form closes. Not right after the upload, because a draft may be storing the
   * file at the same time.
   */
  const deleteOnClose = (chosenFiles: ChosenFile[]) => formClosed.then(() => chosenFiles.forEach(({ url }) => discardFile(url)))

  function createUpload(address: string | false): SendFile {
    return async ({ chosenFile, record }) => {
      const { url, full_url, size } = await uploadChosenFile(chosenFile!, address, settings.reportName, {
        filename: record.original_name,
        isScanOpen: props.isScanOpen,
        formClosed,
        ...settings.uploadOptions,
      })
      return { url, full_url, file_size: size, ...getFileType(full_url, settings) }
    }
  }

  const storeFile: SendFile = async ({ chosenFile }) => {
    const path = await saveFile(chosenFile!.url).catch((reason) => {
      console.error(reason)
      throw new UserError('文件上传失败')
    })
    notifyStored(path, chosenFile!.shot)
    return {
      url: path,
      full_url: path,
      file_size: chosenFile!.size,
      ...getFileType(path, settings),
      saveStatus: 'storage',
      shot: chosenFile!.shot,
    }
  }

  /**
   * Returns the function that uploads or stores files that were chosen together. All photos among them get the same
   * address.
   */
  async function getSendFunction(shot: PhotoOrigin = { time: Date.now() }): Promise<SendFile> {
    const isOnline = await getNetworkType().catch(() => 'unknown') !== 'none'
    const address = await settings.getAddress(shot, isOnline)
    const canStore = props.sourceType === 'inspection'
    if (canStore && !isOnline)
      return storeFile
    const uploadFile = createUpload(address)
    if (!canStore)
      return uploadFile
    // The network type doesn't show whether the connection works. If the upload fails, store the file instead.
    return row => uploadFile(row).catch((reason) => {
      // Don't store files that the backend has rejected, or that were removed or stored in the meantime.
      if (reason instanceof UploadRejected || !isPending(row))
        throw reason
      return storeFile(row)
    })
  }

  return { getSendFunction, storeFile, deleteOnClose }
}
