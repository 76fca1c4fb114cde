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

/** Answers what a chosen file's record says once the file has arrived. */
type Way = (row: FileRow) => Promise<Partial<FileRecord>>

/** The ways that chosen files go: to the backend, or onto the device until there is a network. */
export function useSending(props: FileFieldProps, face: FileFace, isWaiting: (row: FileRow) => boolean) {
  const noteKept = useLocalFileListener()

  const closed = new Promise<void>(onScopeDispose)
  /** Drafts may take a file over while it arrives: the chosen ones are let go when the form has closed. */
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

  /** For files that are chosen together. */
  async function findWay(shot: PhotoOrigin = { time: Date.now() }): Promise<Way> {
    const isOnline = await getNetworkType().catch(() => 'unknown') !== 'none'
    const address = await face.address(shot, isOnline)
    const canKeep = props.sourceType === 'inspection'
    if (canKeep && !isOnline)
      return keep
    const sendNow = upload(address)
    if (!canKeep)
      return sendNow
    // A connection may be there in name only.
    return row => sendNow(row).catch((reason) => {
      if (reason instanceof UploadRefused || !isWaiting(row))
        throw reason
      return keep(row)
    })
  }

  return { findWay, keep, letGo }
}
