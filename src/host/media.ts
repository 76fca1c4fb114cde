import type { PhotoOrigin } from '@/types/common'
import { Explained } from '@/utils/explained'
import { pathOf } from './browserFiles'
// #ifdef APP-PLUS
import { chooseAndroidDocument } from './documentChooser'
// #endif
import { target } from './system'

/** A file that the user has chosen or taken. */
export interface ChosenFile {
  type: 'image' | 'video' | 'file' | ''
  /** A temporary path with the file's extension. */
  url: string
  size: number
  name?: string
  shot?: PhotoOrigin
}

export interface MediaChoice {
  /** "media" offers pictures and videos together. */
  kind: 'image' | 'video' | 'media'
  count?: number
  /** Only what is taken on the spot. */
  camera?: boolean
}

/** As many as the device lets one choose at a time. */
export const several = 99

/** Phones say no more than that it failed. */
const isCancelled = (reason: any) => /cancel|:fail$/i.test(String(reason?.errMsg ?? reason?.message))
/** Whoever changes their mind has chosen nothing, which is no failure. */
function unlessCancelled(reason: unknown): ChosenFile[] {
  if (isCancelled(reason))
    return []
  throw reason
}

// #ifdef H5
const accepted = { image: 'image/jpeg,image/png,image/gif,image/bmp', video: 'video/*', media: 'image/jpeg,image/png,image/gif,image/bmp,video/*', file: '' }

function fromBrowser(accept: string, count: number, camera = false) {
  return new Promise<ChosenFile[]>((resolve) => {
    // A new control each time: the same file chosen again is a choice, too.
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1, hidden: true })
    if (camera)
      input.capture = 'environment'
    const end = () => {
      input.remove()
      resolve(Array.from(input.files ?? []).slice(0, count).map((file) => {
        const type = /^(?:image|video)(?=\/)/.exec(file.type)?.[0] as 'image' | 'video' | undefined
        return { type: type ?? 'file', url: pathOf(file), size: file.size, name: file.name }
      }))
    }
    input.onchange = end
    input.oncancel = end
    document.body.append(input)
    input.click()
  })
}
// #endif

/** Answers with nothing when the user cancels; rejects when the device refuses. */
export async function chooseMedia({ kind, count = 1, camera = false }: MediaChoice): Promise<ChosenFile[]> {
  // #ifdef H5
  return fromBrowser(accepted[kind], count, camera)
  // #endif
  // #ifndef H5
  const sourceType = camera ? ['camera'] : ['album', 'camera']
  try {
    if (kind === 'media')
      return await mixedMedia(count, sourceType)
    if (kind === 'video') {
      const { tempFilePath, size } = await uni.chooseVideo({ sourceType })
      return [{ type: 'video', url: tempFilePath, size }]
    }
    const { tempFiles } = await uni.chooseImage({ count: Math.min(count, 9), sourceType })
    return (tempFiles as { path: string, size: number }[]).map(({ path, size }) => ({ type: 'image', url: path, size }))
  }
  catch (reason) {
    return unlessCancelled(reason)
  }
  // #endif
}

// #ifndef H5
async function mixedMedia(count: number, sourceType: string[]): Promise<ChosenFile[]> {
  // #ifdef MP-WEIXIN
  const { tempFiles } = await wx.chooseMedia({ count: Math.min(count, 20), mediaType: ['image', 'video'], sourceType })
  return tempFiles.map(({ tempFilePath, size, fileType }: any) => ({ type: fileType, url: tempFilePath, size }))
  // #endif
  // #ifdef APP-PLUS
  const kinds = ['image', 'video'] as const
  const { tapIndex } = await uni.showActionSheet({ itemList: ['图片', '视频'] })
  return chooseMedia({ kind: kinds[tapIndex], count, camera: sourceType.length === 1 })
  // #endif
}
// #endif

/** Files of any kind, from the device or, in WeChat, from a chat. */
export async function chooseDocuments(count = 1): Promise<ChosenFile[]> {
  // #ifdef H5
  return (await fromBrowser(accepted.file, count)).map(file => ({ ...file, type: 'file' }))
  // #endif
  // #ifdef MP-WEIXIN
  try {
    const { tempFiles } = await wx.chooseMessageFile({ count, type: 'all' })
    return tempFiles.map(({ path, size, name }: any) => ({ type: 'file', url: path, size, name }))
  }
  catch (reason) {
    if (isCancelled(reason))
      return []
    throw new Explained('无法选择文件，请重试')
  }
  // #endif
  // #ifdef APP-PLUS
  return chooseAndroidDocument()
  // #endif
}

/** iPhones hand documents to apps of their own only. */
export const offersDocuments = () => target !== 'app' || plus.os.name === 'Android'
