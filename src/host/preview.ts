import { UserError } from '@/utils/userError'
// #ifdef H5
import { addLayer } from './backNavigation'
import { loadFile } from './browserFiles'
// #endif
import { getUsablePath, writeImage } from './fileStore'
import { downloadFile, openDocument } from './transfer'

/** Opens a full-screen preview of images, starting with the one at index `current`. */
export function showImages(urls: string[], current: number) {
  uni.previewImage({ urls, current })
  // #ifdef H5
  // Back navigation closes the preview, which the framework renders in `#u-a-p`.
  addLayer(() => document.querySelector('#u-a-p > *'), () => uni.closePreviewImage())
  // #endif
}

export interface MediaItem { url: string, type: 'image' | 'video' }

/**
 * Opens a preview of images and videos. Only the mini program can show both in one preview. On other platforms, the
 * preview contains only the images, and videos open in a browser or another app.
 */
export async function showMedia(media: MediaItem[], current: number) {
  // #ifdef MP-WEIXIN
  uni.previewMedia({ sources: media, current })
  // #endif
  // #ifndef MP-WEIXIN
  const { type, url } = media[current]
  const images = media.filter(({ type }) => type === 'image').map(({ url }) => url)
  if (type === 'image')
    return showImages(images, images.indexOf(url))
  // #ifdef H5
  window.open(url, '_blank', 'noopener')
  // #endif
  // #ifdef APP-PLUS
  if (/^https?:/.test(url))
    plus.runtime.openURL(url)
  else
    // The file is stored on this phone until it can be uploaded.
    await openDocument(url).catch(() => { throw new UserError('手机上没有能播放此视频的应用') })
  // #endif
  // #endif
}

/** Saves an image to the user's album or downloads. Accepts a URL, a path on the device, or a `data:` URL. */
export async function saveImage(source: string) {
  // #ifdef H5
  const file = await loadFile(await getUsablePath(source))
  const [name = file.name] = /^(?:https?:|\/).*\.\w+$/.test(source) ? source.split('/').slice(-1) : []
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  // iPhones only load the file after the user has confirmed the download.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  // #endif
  // #ifndef H5
  await uni.saveImageToPhotosAlbum({ filePath: await getLocalPath(source) })
  // #endif
}

// #ifndef H5
async function getLocalPath(source: string) {
  if (source.startsWith('data:'))
    return writeImage(source)
  // In WeChat's developer tools, the paths of temporary files are URLs with the host "tmp".
  return /^https?:\/\/(?!tmp\/)/.test(source) ? downloadFile(source) : getUsablePath(source)
}
// #endif
