import { shallowRef } from 'vue'
// #ifdef MP-WEIXIN
import { writePicture } from './fileStore'
// #endif

export interface Size { width: number, height: number }

/** The part of a 2D context that every host has. */
export type Pen = Pick<CanvasRenderingContext2D, 'fillStyle' | 'font' | 'textAlign' | 'textBaseline' | 'fillRect' | 'fillText'>

type Turning = Pick<CanvasRenderingContext2D, 'save' | 'translate' | 'rotate' | 'restore'>

/** An invisible sheet: load a picture, if there is one, open the sheet in its size, draw, save it as a JPEG. */
export interface Surface {
  /** `turns`: by how many quarters it has to be turned to the right, where the host does not do so by itself. */
  load: (path: string) => Promise<Size & { image: unknown, turns?: number }>
  open: (size: Size) => Promise<Pen & Turning & { drawImage: (image: unknown, x: number, y: number, width: number, height: number) => void }>
  save: (quality?: number) => Promise<string>
}

/** The browser has its own, in `browserSurface`. */
export function nativeSurface(): Surface {
  // #ifdef MP-WEIXIN
  return miniProgramSurface()
  // #endif
  // #ifdef APP-PLUS
  return appSurface()
  // #endif
}

// #ifdef MP-WEIXIN
function miniProgramSurface(): Surface {
  const canvas = wx.createOffscreenCanvas({ type: '2d', width: 1, height: 1 })
  return {
    load: path => new Promise((resolve, reject) => {
      const image = canvas.createImage()
      image.onload = () => resolve({ image, width: image.width, height: image.height })
      image.onerror = reject
      image.src = path
    }),
    async open(size) {
      Object.assign(canvas, size)
      return canvas.getContext('2d')
    },
    async save(quality) {
      // Not every WeChat lets a sheet that stands on no page tell its picture by itself.
      if (canvas.toDataURL)
        return writePicture(canvas.toDataURL('image/jpeg', quality))
      const { width, height } = canvas
      return (await wx.canvasToTempFilePath({ canvas, width, height, destWidth: width, destHeight: height, fileType: 'jpg', quality })).tempFilePath
    },
  }
}
// #endif

/** Why nothing was drawn: the page on which it was to be has closed, or lies below another one, which can do it. */
export class PageLeft extends Error {}

/** The phone app measures and draws with the page on top: `SurfaceHost` places there what is wanted. */
export const wanted = shallowRef<{
  page: unknown
  /** The page closes, or another one opens over it. */
  leave: () => void
  picture?: { src: string, measured: (size: Size) => void, failed: (reason: unknown) => void }
  canvas?: Size & { id: string }
}>()

// #ifdef APP-PLUS
const canvasId = 'surface'

/** Web views before Chrome 81 and iOS 13.4 show photos as they are stored. */
const showsAsStored = () => /Chrome\/(?:[1-7]\d|80)\.|OS (?:12|13_[0-3])/.test(plus.navigator.getUserAgent())

/** Whether the page has the canvas. */
function isPlaced(page: any) {
  return new Promise<boolean>(resolve =>
    uni.createSelectorQuery().in(page).select(`#${canvasId}`).boundingClientRect(box => resolve(Boolean(box))).exec())
}

function appSurface(): Surface {
  let leave!: () => void
  const left = new Promise<never>((_, reject) => {
    leave = () => {
      // Where the drawing begins anew on the same page, it needs a new picture: one that is there tells its size no more.
      wanted.value = undefined
      reject(new PageLeft())
    }
  })
  const unlessLeft = <T>(step: Promise<T>) => Promise.race([step, left])

  /** People may open another one over it meanwhile. */
  let page: any
  let pen: UniApp.CanvasContext
  let sheet: Size
  return {
    async load(src) {
      const { path, orientation = '' } = await uni.getImageInfo({ src })
      page = getCurrentPages().slice(-1)[0]
      // The system tells the size of a photo as it is stored, which may be lying on its side.
      const size = await unlessLeft(new Promise<Size>((measured, failed) => {
        wanted.value = { page, leave, picture: { src: path, measured, failed } }
      }))
      return { image: path, ...size, turns: showsAsStored() ? { right: 1, down: 2, left: 3 }[orientation] : 0 }
    },
    async open(size) {
      sheet = size
      page ??= getCurrentPages().slice(-1)[0]
      wanted.value = { page, leave, canvas: { ...size, id: canvasId } }
      // The page lives in a process of its own, which needs a moment to place the canvas.
      while (wanted.value?.canvas && !await unlessLeft(isPlaced(page)))
        await new Promise(resolve => setTimeout(resolve, 50))
      pen = uni.createCanvasContext(canvasId, page)
      return pen as any
    },
    async save(quality) {
      await unlessLeft(new Promise<void>(resolve => pen.draw(false, () => resolve())))
      // The framework takes this part of the canvas times the pixel ratio, also where the canvas has none.
      const { pixelRatio } = uni.getSystemInfoSync()
      const part = { width: sheet.width / pixelRatio, height: sheet.height / pixelRatio, destWidth: sheet.width, destHeight: sheet.height }
      const { tempFilePath } = await unlessLeft(new Promise<UniApp.CanvasToTempFilePathRes>((success, fail) =>
        uni.canvasToTempFilePath({ canvasId, fileType: 'jpg', quality, ...part, success, fail }, page)))
      wanted.value = undefined
      return tempFilePath
    },
  }
}
// #endif
