import { Explained } from '@/utils/explained'
// #ifdef H5
import { cover } from './backAction'
import { fileAt } from './browserFiles'
// #endif
import { openStored, writePicture } from './fileStore'
import { downloadFile, openDocument } from './transfer'

/** Shows pictures over the whole screen, starting at one of them. */
export function showImages(urls: string[], current: number) {
  uni.previewImage({ urls, current })
  // #ifdef H5
  cover(() => document.querySelector('#u-a-p > *'), () => uni.closePreviewImage())
  // #endif
}

export interface Medium { url: string, type: 'image' | 'video' }

/** Shows pictures and videos together; outside the mini program a video is shown alone, by the system. */
export async function showMedia(media: Medium[], current: number) {
  // #ifdef MP-WEIXIN
  uni.previewMedia({ sources: media, current })
  // #endif
  // #ifndef MP-WEIXIN
  const { type, url } = media[current]
  const pictures = media.filter(({ type }) => type === 'image').map(({ url }) => url)
  if (type === 'image')
    return showImages(pictures, pictures.indexOf(url))
  // #ifdef H5
  window.open(url, '_blank', 'noopener')
  // #endif
  // #ifdef APP-PLUS
  if (/^https?:/.test(url))
    plus.runtime.openURL(url)
  else
    // Kept on this phone until there is a network.
    await openDocument(url).catch(() => { throw new Explained('手机上没有能播放此视频的应用') })
  // #endif
  // #endif
}

/** Puts a picture where the user keeps pictures: one from the network or of this device, or a `data:` address. */
export async function savePicture(address: string) {
  // #ifdef H5
  const file = await fileAt(await openStored(address))
  const [name = file.name] = /^(?:https?:|\/).*\.\w+$/.test(address) ? address.split('/').slice(-1) : []
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  // iPhones fetch it only when the person has agreed.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  // #endif
  // #ifndef H5
  await uni.saveImageToPhotosAlbum({ filePath: await onDevice(address) })
  // #endif
}

// #ifndef H5
async function onDevice(address: string) {
  if (address.startsWith('data:'))
    return writePicture(address)
  // WeChat's tools name their temporary files like addresses of a host "tmp".
  return /^https?:\/\/(?!tmp\/)/.test(address) ? downloadFile(address) : openStored(address)
}
// #endif
