import type { ComponentPublicInstance } from 'vue'
// #ifdef H5
import { fileAt, pathOf } from './browserFiles'
// #endif
import { nativeOf } from './native'

export interface Point { x: number, y: number }

/** Draws on a `<canvas canvas-id>` of a page while a finger moves over it. */
export function createInk(canvasId: string, page: ComponentPublicInstance | null) {
  const pen = uni.createCanvasContext(canvasId, nativeOf(page))
  return {
    line(from: Point, to: Point) {
      pen.setStrokeStyle('#000')
      pen.setLineWidth(4)
      pen.setLineCap('round')
      pen.beginPath()
      pen.moveTo(from.x, from.y)
      pen.lineTo(to.x, to.y)
      pen.stroke()
      pen.draw(true)
    },
    clear() {
      pen.draw()
    },
    /** The path of the drawing, as a PNG. */
    async save() {
      const { tempFilePath } = await new Promise<UniApp.CanvasToTempFilePathRes>((success, fail) =>
        uni.canvasToTempFilePath({ canvasId, fileType: 'png', quality: 0.9, success, fail }, nativeOf(page)))
      // #ifdef H5
      return pathOf(await fileAt(tempFilePath))
      // #endif
      // #ifndef H5
      return tempFilePath
      // #endif
    },
  }
}
