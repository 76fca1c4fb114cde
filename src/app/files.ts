import { discardFile, getUsablePath, isStored, removeTempFile } from '@/host/fileStore'
import type { ChosenFile } from '@/host/media'
import { showImages, showMedia } from '@/host/preview'
import { downloadFile, isTemporaryStorageFull, openDocument } from '@/host/transfer'
import { dialog } from '@/state/dialog'
import { showError, showFormError } from '@/state/messages'
import { getContext } from '@/state/pageStack'
import { pendingActions, trackAction } from '@/state/pendingActions'
import { globalData } from '@/state/session'
import type { FileRecord } from '@/types/common'
import { parseJson } from '@/utils/json'
import { getLocationAddress, preparePhoto } from './photos'
import { uploadFile, withScheme } from './upload'
import type { UploadOptions } from './upload'

export const isInWeCom = () => globalData.environment === 'wxwork'

interface OpenFileOptions {
  /**
   * Shows all images of the list, and opens videos. Default: only shows the tapped image, and can't open videos.
   * Ignored in WeCom, which shows all images of the list, but no videos.
   */
  showsAllMedia?: boolean
  /** Message if the device can't open the file. */
  unsupportedMessage?: string
}

const getUsablePaths = (files: FileRecord[]) => Promise.all(files.map(({ full_url }) => getUsablePath(full_url)))
const logMessage = ({ message }: Error) => console.log(message)

/** Shows a file. `files` is the list that contains it. */
export async function openFile(
  file: FileRecord,
  files: FileRecord[],
  { showsAllMedia, unsupportedMessage = '暂不支持打开此类型文件，请至网页端查看' }: OpenFileOptions = {},
) {
  const { fileType, full_url } = file
  const isVideo = fileType === 'video'
  try {
    if (!isVideo && fileType !== 'image')
      return await openDocumentFile(full_url, unsupportedMessage)
    if (showsAllMedia && !isInWeCom()) {
      const media = files.filter(({ fileType }) => fileType === 'image' || fileType === 'video')
      const urls = await getUsablePaths(media)
      return await showMedia(
        media.map(({ fileType }, index) => ({ url: urls[index], type: fileType as 'image' | 'video' })),
        media.indexOf(file),
      )
    }
    if (isVideo)
      return showFormError('暂不支持预览视频')
    const images = isInWeCom() ? files.filter(({ fileType }) => fileType === 'image') : [file]
    showImages(await getUsablePaths(images), images.indexOf(file))
  }
  catch (reason) {
    // For example, a file that was stored on the device has been deleted, or no app on the phone can play the video.
    showFormError((reason as Error).message)
  }
}

async function openDocumentFile(fileUrl: string, unsupportedMessage: string) {
  const localPath = await getUsablePath(fileUrl)
  const path = localPath === fileUrl ? await downloadOnce(withScheme(fileUrl)) : localPath
  if (path) {
    await openDocument(path, /\.(\w+)(?:\?|$)/.exec(fileUrl)?.[1].toLowerCase())
      .catch(() => dialog.alert({ title: '提示', content: unsupportedMessage }).catch(logMessage))
  }
}

/**
 * Downloads a file and returns its path, or undefined if an error was shown or the user has left the page. Ignores
 * further taps until the download has finished.
 */
async function downloadOnce(fileUrl: string) {
  const page = getContext()
  if (pendingActions.some(action => action.key === downloadOnce && action.page === page))
    return
  try {
    const path = await trackAction({ key: downloadOnce, page, text: '下载中...', isSent: false }, () => downloadFile(fileUrl))
    return page === getContext() ? path : undefined
  }
  catch (reason) {
    if (isTemporaryStorageFull(reason)) {
      dialog.confirm({ title: '友情提示', content: '临时文件已满，是否清理临时文件？', confirmText: '确定' })
        .then(removeTempFile, logMessage)
    }
    else {
      showError('文件下载失败')
    }
  }
}

/**
 * Uploads a file that the user has chosen. Writes the time and `address` on photos, unless `address` is false or the
 * enterprise has disabled watermarks. `reportName` is the page or component in error reports.
 */
export async function uploadChosenFile(
  file: Pick<ChosenFile, 'url' | 'size' | 'shot'> & { type?: string },
  address: string | false,
  reportName: string,
  options: UploadOptions,
) {
  const path = file.type === 'image' ? await preparePhoto(file, address, reportName) : file.url
  try {
    return await uploadFile(path, options)
  }
  finally {
    if (path !== file.url)
      discardFile(path)
  }
}

/**
 * Uploads a file that a field has stored on the device, for example while it was offline. Returns the new record of
 * the file. The caller has to delete the stored file.
 */
export async function uploadStoredFile(file: FileRecord, options?: UploadOptions): Promise<FileRecord> {
  const { saveStatus, shot, ...record } = file
  // Photos of the camera field have no `file_size`. With `Infinity`, they are always compressed.
  const chosen = { url: file.url, size: file.file_size ?? Infinity, type: file.type, shot }
  const address = file.type === 'image' && await getLocationAddress(shot)
  const { url, full_url, size } = await uploadChosenFile(chosen, address, 'uploadStoredFile', { filename: file.original_name, ...options })
  return { ...record, url, full_url, file_size: size, status: 'done' }
}

/**
 * Uploads all files that a form's fields have stored on the device. Returns the new lists by field name. If a file
 * fails, it stays in its list and `error` is the reason. The caller has to delete the files at `uploadedPaths` after it
 * has updated the form and its draft.
 */
export async function uploadStoredFiles(values: Record<string, unknown>, options?: UploadOptions) {
  const uploadedPaths: string[] = []
  let error: Error | undefined

  async function uploadIfStored(file: FileRecord) {
    if (!isStored(file.url))
      return file
    try {
      const uploaded = await uploadStoredFile(file, options)
      uploadedPaths.push(file.url)
      return uploaded
    }
    catch (reason) {
      error = reason as Error
      return file
    }
  }

  const lists = Object.entries(values).flatMap(([name, value]) => {
    const files = parseJson<unknown>(value, undefined)
    return Array.isArray(files) && files.some(file => isStored(file?.url)) ? [{ name, files }] : []
  })
  const uploaded = await Promise.all(lists.map(async ({ name, files }) => [name, await Promise.all(files.map(uploadIfStored))] as const))
  return { files: Object.fromEntries(uploaded), uploadedPaths, error }
}
