/** Shows pictures over the whole screen, starting at one of them. */
export function showImages(urls: string[], current: number) {
  uni.previewImage({ urls, current })
}

export interface Medium { url: string, type: 'image' | 'video' }

/** Shows pictures and videos together; outside the mini program a video is shown alone, by the system. */
export function showMedia(media: Medium[], current: number) {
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
  plus.runtime.openURL(url)
  // #endif
  // #endif
}

/** Saves a picture from the network where the user keeps pictures. */
export async function savePicture(url: string) {
  // #ifdef H5
  const picture = await fetch(url).then(answer => answer.ok ? answer.blob() : Promise.reject(new Error(answer.statusText)))
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(picture), download: url.slice(url.lastIndexOf('/') + 1) })
  link.click()
  URL.revokeObjectURL(link.href)
  // #endif
  // #ifndef H5
  const { tempFilePath } = await uni.downloadFile({ url })
  await uni.saveImageToPhotosAlbum({ filePath: tempFilePath })
  // #endif
}
