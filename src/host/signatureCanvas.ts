import { onScopeDispose } from 'vue'
import type { ComponentPublicInstance } from 'vue'
// #ifdef H5
import { createPath, loadFile } from './browserFiles'
// #endif
import { getNativeComponent } from './nativeComponent'

export interface Point { x: number, y: number }

/** Returns functions to draw a signature on the `<canvas>` with this `canvas-id`. Call it in the page's setup. */
export function createSignatureCanvas(canvasId: string, component: ComponentPublicInstance | null) {
  const context = uni.createCanvasContext(canvasId, getNativeComponent(component))
  const pageClosed = new Promise<void>(onScopeDispose)
  return {
    drawLine(from: Point, to: Point) {
      context.setStrokeStyle('#000')
      context.setLineWidth(4)
      context.setLineCap('round')
      context.beginPath()
      context.moveTo(from.x, from.y)
      context.lineTo(to.x, to.y)
      context.stroke()
      context.draw(true)
    },
    clear() {
      context.draw()
    },
    /** Saves the drawing as a PNG and returns its path. */
    async save() {
      const { tempFilePath } = await new Promise<UniApp.CanvasToTempFilePathRes>((success, fail) => {
        uni.canvasToTempFilePath({ canvasId, fileType: 'png', quality: 0.9, success, fail }, getNativeComponent(component))
        // WeChat may not call back if the user leaves the page in the meantime.
        pageClosed.then(fail)
      })
      // #ifdef H5
      return createPath(await loadFile(tempFilePath))
      // #endif
      // #ifndef H5
      return tempFilePath
      // #endif
    },
  }
}
