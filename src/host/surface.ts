import { shallowRef } from 'vue'
// #ifdef MP-WEIXIN
import { writeImage } from './fileStore'
// #endif

export interface Size { width: number, height: number }

/** The part of a 2D context for the `draw` functions of `renderImage`. All platforms support it. */
export type DrawingContext = Pick<CanvasRenderingContext2D, 'fillStyle' | 'font' | 'textAlign' | 'textBaseline' | 'fillRect' | 'fillText'>

type Transforms = Pick<CanvasRenderingContext2D, 'save' | 'translate' | 'rotate' | 'restore'>

/** A hidden canvas. Load an image (optional), open the canvas in the required size, draw, and save it as a JPEG. */
export interface Surface {
  /** `turns`: quarter turns to the right that the image still needs, if the platform ignores its orientation. */
  load: (path: string) => Promise<Size & { image: unknown, turns?: number }>
  open: (size: Size) => Promise<DrawingContext & Transforms & {
    drawImage: (image: unknown, x: number, y: number, width: number, height: number) => void
  }>
  save: (quality?: number) => Promise<string>
}

/** For the mini program and the phone app. The browser uses `createBrowserSurface`. */
export function createNativeSurface(): Surface {
  // #ifdef MP-WEIXIN
  return createMiniProgramSurface()
  // #endif
  // #ifdef APP-PLUS
  return createAppSurface()
  // #endif
}

// #ifdef MP-WEIXIN
function createMiniProgramSurface(): Surface {
  const canvas = wx.createOffscreenCanvas({ type: '2d', width: 1, height: 1 })
  return {
    async load(path) {
      const image = canvas.createImage()
      await new Promise((resolve, reject) => Object.assign(image, { onload: resolve, onerror: reject, src: path }))
      const { width, height } = image
      // Some phones ignore the orientation of photos. `getImageInfo` returns the size before rotation.
      const stored = await uni.getImageInfo({ src: path }).catch(() => undefined)
      const ignoresOrientation = width !== height && width === stored?.width
      return { image, width, height, turns: ignoresOrientation ? { right: 1, left: 3 }[stored?.orientation ?? ''] : 0 }
    },
    async open(size) {
      Object.assign(canvas, size)
      return canvas.getContext('2d')
    },
    async save(quality) {
      // Some versions of WeChat don't support `toDataURL` for a canvas that isn't on a page.
      if (canvas.toDataURL)
        return writeImage(canvas.toDataURL('image/jpeg', quality))
      const { width, height } = canvas
      return (await wx.canvasToTempFilePath({
        canvas,
        width,
        height,
        destWidth: width,
        destHeight: height,
        fileType: 'jpg',
        quality,
      })).tempFilePath
    },
  }
}
// #endif

/** Thrown if the page that was rendering has closed or is covered. Rendering can start again on the current page. */
export class PageLeftError extends Error {}

/**
 * The hidden elements that `HiddenCanvas` renders on `page`, because the phone app can only measure and draw elements of
 * a page.
 */
export const surfaceRequest = shallowRef<{
  page: unknown
  /** Called when the page is hidden or closes. */
  leave: () => void
  image?: { src: string, onLoad: (size: Size) => void, onError: (reason: unknown) => void }
  canvas?: Size & { id: string }
}>()

// #ifdef APP-PLUS
const canvasId = 'surface'

/** Whether the web view ignores the orientation of photos: before Chrome 81 and iOS 13.4. */
const ignoresOrientation = () => /Chrome\/(?:[1-7]\d|80)\.|OS (?:12|13_[0-3])/.test(plus.navigator.getUserAgent())

/** Whether the page has rendered the canvas. */
function isCanvasRendered(page: any) {
  return new Promise<boolean>(resolve =>
    uni.createSelectorQuery().in(page).select(`#${canvasId}`).boundingClientRect(box => resolve(Boolean(box))).exec())
}

function createAppSurface(): Surface {
  let leave!: () => void
  const pageLeft = new Promise<never>((_, reject) => {
    leave = () => {
      // Removes the image element. If rendering starts again on the same page, it would otherwise be reused and not
      // emit `load` for the same photo.
      surfaceRequest.value = undefined
      reject(new PageLeftError())
    }
  })
  const unlessPageLeft = <T>(step: Promise<T>) => Promise.race([step, pageLeft])

  /** Stored, because the user may open another page in the meantime. */
  let page: any
  let context: UniApp.CanvasContext
  let canvasSize: Size
  return {
    async load(src) {
      const { path, orientation = '' } = await uni.getImageInfo({ src })
      page = getCurrentPages().slice(-1)[0]
      // `getImageInfo` returns the size before rotation, so an image element measures the photo.
      const size = await unlessPageLeft(new Promise<Size>((onLoad, onError) => {
        surfaceRequest.value = { page, leave, image: { src: path, onLoad, onError } }
      }))
      return { image: path, ...size, turns: ignoresOrientation() ? { right: 1, down: 2, left: 3 }[orientation] : 0 }
    },
    async open(size) {
      canvasSize = size
      page ??= getCurrentPages().slice(-1)[0]
      surfaceRequest.value = { page, leave, canvas: { ...size, id: canvasId } }
      // The page runs in a process of its own, which takes a moment to render the canvas.
      while (surfaceRequest.value?.canvas && !await unlessPageLeft(isCanvasRendered(page)))
        await new Promise(resolve => setTimeout(resolve, 50))
      context = uni.createCanvasContext(canvasId, page)
      return context as any
    },
    async save(quality) {
      await unlessPageLeft(new Promise<void>(resolve => context.draw(false, () => resolve())))
      // The framework multiplies these values by the pixel ratio, even though this canvas ignores it.
      const { pixelRatio } = uni.getSystemInfoSync()
      const part = {
        width: canvasSize.width / pixelRatio,
        height: canvasSize.height / pixelRatio,
        destWidth: canvasSize.width,
        destHeight: canvasSize.height,
      }
      const { tempFilePath } = await unlessPageLeft(new Promise<UniApp.CanvasToTempFilePathRes>((success, fail) =>
        uni.canvasToTempFilePath({ canvasId, fileType: 'jpg', quality, ...part, success, fail }, page)))
      surfaceRequest.value = undefined
      return tempFilePath
    },
  }
}
// #endif
