// #ifdef H5
import { loadFile } from './browserFiles'
import { showImages } from './preview'
// #endif
import { getUsablePath, writeImage } from './fileStore'
import { isAppBrowser, platform } from './system'
import { downloadFile } from './transfer'

// #ifdef H5
/** The user is still touching the screen. Without this, lifting the finger would close the preview. */
function ignoreEndOfTouch() {
  const endTypes = ['touchend', 'touchcancel'] as const
  function handleEnd(event: Event) {
    event.preventDefault()
    endTypes.forEach(type => removeEventListener(type, handleEnd, true))
  }
  endTypes.forEach(type => addEventListener(type, handleEnd, { capture: true, passive: false }))
}

/** WeChat can't save images with a `blob:` URL, so this returns a `data:` URL instead. */
async function toSavableUrl(url: string) {
  if (!url.startsWith('blob:'))
    return url
  const reader = new FileReader()
  reader.readAsDataURL(await loadFile(url))
  await new Promise((resolve) => { reader.onload = resolve })
  return reader.result as string
}
// #endif

/**
 * Saves an image to the user's album or downloads. Accepts a URL, a path on the device, or a `data:` URL. Call it on a
 * long press. Resolves with false if the user has to save the image from the preview.
 */
export async function saveImage(image: string | Promise<string>) {
  // #ifdef H5
  if (isAppBrowser()) {
    ignoreEndOfTouch()
    showImages([await toSavableUrl(await image)], 0)
    return false
  }
  const source = await image
  const file = await loadFile(await getUsablePath(source))
  const [name = file.name] = /^(?:https?:|\/).*\.\w+$/.test(source) ? source.split('/').slice(-1) : []
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  // iPhones only load the file after the user has confirmed the download.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  // #endif
  // #ifndef H5
  await uni.saveImageToPhotosAlbum({ filePath: await getLocalPath(await image) })
  // #endif
  return true
}

// #ifndef H5
async function getLocalPath(source: string) {
  if (source.startsWith('data:'))
    return writeImage(source)
  // In WeChat's developer tools, the paths of temporary files are URLs with the host "tmp".
  return /^https?:\/\/(?!tmp\/)/.test(source) ? downloadFile(source) : getUsablePath(source)
}
// #endif

/** Whether `saveImage` has failed because the user has denied access to the album. */
export function isAlbumDenied(reason: any) {
  return /auth|权限|permission/i.test(reason?.errMsg) || (platform === 'app' && uni.getAppAuthorizeSetting().albumAuthorized === 'denied')
}
