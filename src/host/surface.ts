import { shallowRef } from 'vue'
// #ifdef MP-WEIXIN
import { writePicture } from './fileStore'
// #endif

export interface Size { width: number, height: number }

/** The part of a 2D context that every host has. */
export type Pen = Pick<CanvasRenderingContext2D, 'fillStyle' | 'font' | 'textAlign' | 'textBaseline' | 'fillRect' | 'fillText'>

/** An invisible sheet: load a picture, open the sheet in its size, draw, save it as a JPEG. */
export interface Surface {
  load: (path: string) => Promise<Size & { image: unknown }>
  open: (size: Size) => Promise<Pen & { drawImage: (image: unknown, x: number, y: number, width: number, height: number) => void }>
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

/** The phone app measures and draws with the page on top: `SurfaceHost` places there what is wanted. */
export const wanted = shallowRef<{
  page: unknown
  picture?: { src: string, measured: (size: Size) => void, failed: (reason: unknown) => void }
  canvas?: Size & { id: string }
}>()

// #ifdef APP-PLUS
const canvasId = 'surface'
const topPage = () => getCurrentPages().slice(-1)[0]

/** Whether the page on top has the canvas. */
function isPlaced() {
  return new Promise<boolean>(resolve =>
    uni.createSelectorQuery().select(`#${canvasId}`).boundingClientRect(box => resolve(Boolean(box))).exec())
}

function appSurface(): Surface {
  let pen: UniApp.CanvasContext
  let sheet: Size
  return {
    async load(src) {
      const { path } = await uni.getImageInfo({ src })
      // The system tells the size of a photo as it is stored, which may be lying on its side.
      const size = await new Promise<Size>((measured, failed) => {
        wanted.value = { page: topPage(), picture: { src: path, measured, failed } }
      })
      return { image: path, ...size }
    },
    async open(size) {
      sheet = size
      wanted.value = { page: topPage(), canvas: { ...size, id: canvasId } }
      // The page lives in a process of its own, which needs a moment to place the canvas.
      while (wanted.value?.canvas && !await isPlaced())
        await new Promise(resolve => setTimeout(resolve, 50))
      pen = uni.createCanvasContext(canvasId)
      return pen as any
    },
    async save(quality) {
      await new Promise<void>(resolve => pen.draw(false, () => resolve()))
      // The framework takes this part of the canvas times the pixel ratio, also where the canvas has none.
      const { pixelRatio } = uni.getSystemInfoSync()
      const part = { width: sheet.width / pixelRatio, height: sheet.height / pixelRatio, destWidth: sheet.width, destHeight: sheet.height }
      const { tempFilePath } = await uni.canvasToTempFilePath({ canvasId, fileType: 'jpg', quality, ...part })
      wanted.value = undefined
      return tempFilePath
    },
  }
}
// #endif
