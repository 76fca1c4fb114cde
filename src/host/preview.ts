import { UserError } from '@/utils/userError'
// #ifdef H5
import { addFullScreenLayer, openOverlay } from './backNavigation'
// #endif
import { openDocument } from './transfer'

/** Opens a full-screen preview of images, starting with the one at index `current`. */
export function showImages(urls: string[], current: number) {
  uni.previewImage({ urls, current })
  // #ifdef H5
  // Back navigation closes the preview, which the framework renders in `#u-a-p`.
  addFullScreenLayer(() => document.querySelector('#u-a-p > *'), () => uni.closePreviewImage())
  // #endif
}

export interface MediaItem { url: string, type: 'image' | 'video' }

/**
 * Opens a preview of images and videos. Only the mini program can show both in one preview. On other platforms, the
 * preview contains only the images, and videos open separately.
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
  await playInBrowser(url)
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

// #ifdef H5
/** Plays a video on top of the page. A new window would replace the app in WeChat, and unsaved input would be lost. */
function playInBrowser(url: string) {
  return new Promise<void>((resolve, reject) => {
    const close = () => {
      overlay.remove()
      resolve()
    }
    const overlay = openOverlay(close)
    const video = Object.assign(document.createElement('video'), {
      src: url,
      controls: true,
      autoplay: true,
      playsInline: true,
      style: 'width: 100%; height: calc(100% - 52px)',
    })
    video.onerror = () => {
      overlay.remove()
      reject(new UserError('无法播放此视频'))
    }
    overlay.append(Object.assign(document.createElement('div'), {
      textContent: '关闭',
      onclick: close,
      style: 'padding: 16px; text-align: right; color: #fff; font-size: 16px; line-height: 20px',
    }), video)
  })
}
// #endif
