import { onScopeDispose } from 'vue'
import { sendPrepared } from '@/app/files'
import { UploadRefused } from '@/app/upload'
import { useLocalFileListener } from '@/behaviors/localFileListener'
import { removeTemporaryFile, saveFile } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import { getNetworkType } from '@/host/network'
import type { FileRecord, PhotoOrigin } from '@/types/common'
import { Explained } from '@/utils/explained'
import type { FileFace, FileFieldProps } from './fileFaces'
import { kindOf } from './fileRow'
import type { FileRow } from './fileRow'

/** Uploads or stores a file, and returns the changes to its record. */
type Way = (row: FileRow) => Promise<Partial<FileRecord>>

/** Uploads chosen files, or stores them on the device while there is no network. */
export function useSending(props: FileFieldProps, face: FileFace, isWaiting: (row: FileRow) => boolean) {
  const noteKept = useLocalFileListener()

  const closed = new Promise<void>(onScopeDispose)
  /**
   * Deletes the temporary files when the form closes. Not right after the upload, because a draft may be storing the
   * file at the same time.
   */
  const letGo = (chosen: ChosenFile[]) => closed.then(() => chosen.forEach(({ url }) => removeTemporaryFile(url)))

  function upload(address: string | false): Way {
    return async ({ chosen, record }) => {
      const { url, full_url, size } = await sendPrepared(chosen!, address, face.page, { filename: record.original_name, isScanOpen: props.isScanOpen, closed, ...face.upload })
      return { url, full_url, file_size: size, ...kindOf(full_url, face) }
    }
  }

  const keep: Way = async ({ chosen }) => {
    const path = await saveFile(chosen!.url).catch((reason) => {
      console.error(reason)
      throw new Explained('文件上传失败')
    })
    noteKept(path, chosen!.shot)
    return { url: path, full_url: path, file_size: chosen!.size, ...kindOf(path, face), saveStatus: 'storage', shot: chosen!.shot }
  }

  /** Returns how to send files that were chosen together. Photos among them get the same address. */
  async function findWay(shot: PhotoOrigin = { time: Date.now() }): Promise<Way> {
    const isOnline = await getNetworkType().catch(() => 'unknown') !== 'none'
    const address = await face.address(shot, isOnline)
    const canKeep = props.sourceType === 'inspection'
    if (canKeep && !isOnline)
      return keep
    const sendNow = upload(address)
    if (!canKeep)
      return sendNow
    // The network type doesn't show whether the connection works. If the upload fails, store the file instead.
    return row => sendNow(row).catch((reason) => {
      if (reason instanceof UploadRefused || !isWaiting(row))
        throw reason
      return keep(row)
    })
  }

  return { findWay, keep, letGo }
}
