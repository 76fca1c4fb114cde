import type { PhotoOrigin } from '@/types/common'
import { UserError } from '@/utils/userError'
import { createPath } from './browserFiles'
// #ifdef APP-PLUS
import { chooseAndroidDocument, chooseIphoneDocument, isIphone } from './documentChooser'
// #endif
import { getWeCom, isComputer } from './system'

/** A file that the user has chosen, or a new photo or video. */
export interface ChosenFile {
  type: 'image' | 'video' | 'file' | ''
  /** A temporary path with the file's extension. */
  url: string
  size: number
  name?: string
  shot?: PhotoOrigin
}

export interface MediaChoice {
  /** "media" allows both images and videos. */
  kind: 'image' | 'video' | 'media'
  count?: number
  /** Only allows new photos and videos. */
  camera?: boolean
}

/** Value of `count` for as many files as the platform allows at a time. */
export const unlimited = 99

/**
 * Whether the user has canceled. In the phone app, the message depends on the system: it ends with ":fail", or Android's
 * camera reports "resultCode is wrong". iPhones report the code -2.
 */
function isCanceled(reason: any) {
  return reason?.code === -2 || /cancel|resultCode is wrong|:fail$/i.test(String(reason?.errMsg ?? reason?.message))
}

/** Returns an empty array if the user has canceled, and throws `error` otherwise. */
function ignoreCancel(reason: any, error = reason): ChosenFile[] {
  if (isCanceled(reason))
    return []
  // The user has declined WeChat's privacy notice. It only appears again after ten seconds.
  if (reason?.errno === 104)
    throw new UserError('需同意隐私保护指引才能添加，请稍后重试')
  throw error
}

// #ifdef H5
function getAcceptedTypes(kind: MediaChoice['kind'], camera: boolean) {
  const isAndroid = navigator.userAgent.includes('Android')
  // Other Android browsers, such as WeChat's, identify themselves as "Version/4.0 Chrome".
  const isChrome = navigator.userAgent.includes('Gecko) Chrome/')
  // Some Android phones only open the camera for "image/*", and some browsers disable all images if they get a list of
  // types. On iPhones, "image/*" would include HEIC images.
  const allowsAnyImage = camera ? !navigator.vendor.startsWith('Apple') : isAndroid && !isChrome
  const imageTypes = allowsAnyImage ? 'image/*' : 'image/jpeg,image/png,image/gif,image/bmp'
  const types = { image: imageTypes, video: 'video/*', media: `${imageTypes},video/*` }[kind]
  // Since Android 14, Chrome only offers the camera if it doesn't know one of the types.
  return isAndroid && isChrome && !camera ? `${types},android/allowCamera` : types
}

function chooseInBrowser(accept: string, count: number, camera = false) {
  return new Promise<ChosenFile[]>((resolve) => {
    // A new input each time, because an existing one emits no event if the user chooses the same file again.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1, hidden: true })
    if (camera)
      input.capture = 'environment'
    const finish = () => {
      input.remove()
      resolve(Array.from(input.files ?? []).slice(0, count).map((chosenFile) => {
        // Some Android phones return photos without an extension, so the browser doesn't know their type.
        const file = !accept.includes('image') || /\.\w+$/.test(chosenFile.name)
          ? chosenFile
          : new File([chosenFile], `${chosenFile.name}.jpg`, { type: 'image/jpeg' })
        const type = /^(?:image|video)(?=\/)/.exec(file.type)?.[0] as 'image' | 'video' | undefined
        return { type: type ?? 'file', url: createPath(file), size: file.size, name: file.name }
      }))
    }
    input.onchange = finish
    // Chrome before 113 and iOS before 16.4 don't emit `cancel`, so the promise stays pending.
    input.oncancel = finish
    document.body.append(input)
    input.click()
  })
}
// #endif

/** Resolves with an empty array if the user cancels, and rejects if the device reports an error. */
export async function chooseMedia({ kind, count = 1, camera = false }: MediaChoice): Promise<ChosenFile[]> {
  // #ifdef H5
  return chooseInBrowser(getAcceptedTypes(kind, camera), count, camera)
  // #endif
  // #ifndef H5
  const sourceType = camera ? ['camera'] : ['album', 'camera']
  try {
    // #ifdef MP-WEIXIN
    // `chooseImage` can reload the page on iPhones, but `chooseMedia` doesn't work on all computers, nor always in WeCom.
    if (kind !== 'video' && !getWeCom() && !isComputer()) {
      const { tempFiles } = await wx.chooseMedia({
        count: Math.min(count, 20),
        mediaType: [kind === 'media' ? 'mix' : kind],
        sourceType,
        maxDuration: 60,
      })
      return tempFiles.map(({ tempFilePath, size, fileType }: any) => ({
        type: kind === 'media' ? fileType : kind,
        url: tempFilePath,
        size,
      }))
    }
    // #endif
    if (kind === 'media') {
      const kinds = ['image', 'video'] as const
      const { tapIndex } = await uni.showActionSheet({ itemList: ['图片', '视频'] })
      return await chooseMedia({ kind: kinds[tapIndex], count, camera })
    }
    if (kind === 'video') {
      const { tempFilePath, size } = await uni.chooseVideo({ sourceType })
      return [{ type: 'video', url: tempFilePath, size }]
    }
    const { tempFiles } = await uni.chooseImage({ count: Math.min(count, 9), sourceType })
    const images = (tempFiles as { path: string, size: number }[]).map(({ path, size }): ChosenFile => ({ type: 'image', url: path, size }))
    // #ifdef APP-PLUS
    return Promise.all(images.map(convertHeic))
    // #endif
    return images
  }
  catch (reason) {
    return ignoreCancel(reason)
  }
  // #endif
}

// #ifdef APP-PLUS
/** Converts images that only some phones can show, if this phone can. iPhones already do this on their own. */
function convertHeic(image: ChosenFile, index: number) {
  if (!/\.hei[cf]$/i.test(image.url))
    return image
  const options = {
    src: image.url,
    dst: `_doc/uniapp_temp/gallery/${Date.now()}_${index}.jpg`,
    format: 'jpg' as const,
    quality: 90,
    overwrite: true,
  }
  return new Promise<ChosenFile>(resolve =>
    plus.zip.compressImage(options, ({ target, size }) => resolve({ type: 'image', url: target!, size: size! }), () => resolve(image)))
}
// #endif

/**
 * Lets the user choose files of any type from the device or, in WeChat, from a chat. In the phone app, only one at a
 * time.
 */
export async function chooseDocuments(count = 1): Promise<ChosenFile[]> {
  // #ifdef H5
  return (await chooseInBrowser('', count)).map(file => ({ ...file, type: 'file' }))
  // #endif
  // #ifdef MP-WEIXIN
  try {
    const weCom = getWeCom()
    const { tempFiles } = await new Promise<any>((success, fail) =>
      (weCom ?? wx).chooseMessageFile({ count, type: weCom ? 'file' : 'all', success, fail }))
    return tempFiles.map(({ path, size, name }: any) => ({ type: 'file', url: path, size, name }))
  }
  catch (reason) {
    return ignoreCancel(reason, new UserError('无法选择文件，请重试'))
  }
  // #endif
  // #ifdef APP-PLUS
  return isIphone() ? chooseIphoneDocument() : chooseAndroidDocument()
  // #endif
}
