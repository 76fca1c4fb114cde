import { shallowRef } from 'vue'
// #ifdef H5
import { browserSurface } from './browserSurface'
// #endif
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

export function createSurface(): Surface {
  // #ifdef H5
  return browserSurface()
  // #endif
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
    save: async quality => writePicture(canvas.toDataURL('image/jpeg', quality)),
  }
}
// #endif

/** The phone app only draws on a canvas of the page on top: `SurfaceHost` places one while it is wanted. */
export const wanted = shallowRef<Size & { canvasId: string, page: unknown }>()

// #ifdef APP-PLUS
const canvasId = 'surface'

function appSurface(): Surface {
  let pen: UniApp.CanvasContext
  return {
    async load(src) {
      const { path, width, height } = await uni.getImageInfo({ src })
      return { image: path, width, height }
    },
    async open(size) {
      wanted.value = { ...size, canvasId, page: getCurrentPages().slice(-1)[0] }
      // The page lives in a process of its own, which needs a moment to place the canvas.
      await new Promise(resolve => setTimeout(resolve, 200))
      pen = uni.createCanvasContext(canvasId)
      return pen as any
    },
    async save(quality) {
      await new Promise<void>(resolve => pen.draw(false, () => resolve()))
      const { width: destWidth, height: destHeight } = wanted.value!
      const { tempFilePath } = await uni.canvasToTempFilePath({ canvasId, fileType: 'jpg', quality, destWidth, destHeight })
      wanted.value = undefined
      return tempFilePath
    },
  }
}
// #endif
