import dayjs from 'dayjs'
import { renderImage } from '@/host/canvas'
import type { DrawingContext, Size } from '@/host/canvas'
import { clockOffset } from './backendTime'

export interface CaptionOptions {
  /** Distances from the edges, in percent of the width. `left` and `top` take precedence. */
  top?: number
  bottom?: number
  left?: number
  right?: number
  /** Lines of text. */
  context?: string[]
  textAlign?: CanvasTextAlign
  textBaseline?: CanvasTextBaseline
  quality?: number
}

/** Returns the time and address to write on a photo. Corrects the time if the phone's clock is wrong. */
export function createPhotoCaption(address: string, time?: number): CaptionOptions {
  return {
    bottom: 10,
    left: 3,
    textAlign: 'left',
    textBaseline: 'middle',
    context: [dayjs((time ?? Date.now()) + clockOffset).format('YYYY/MM/DD HH:mm:ss'), address || '未开启定位，暂无地址信息'],
  }
}

/** Draws lines of text. The options set the position of the first line. */
export function drawLines(drawing: DrawingContext, { width, height }: Size, lineHeight: number, options: CaptionOptions) {
  const { top = -1, bottom = -1, left = -1, right = -1, context = [], textAlign = 'center', textBaseline = 'middle' } = options
  const percent = width / 100
  const x = left >= 0 ? left * percent : width - right * percent
  const y = top >= 0 ? top * percent : height - bottom * percent
  drawing.textAlign = textAlign
  drawing.textBaseline = textBaseline
  // Longer lines are compressed.
  const maxWidth = width - (textAlign === 'left' ? 2 * x : 0)
  context.forEach((line, i) => drawing.fillText(line, x, y + lineHeight * i, maxWidth))
}

/** Like `watermarkImage`, but draws on an existing canvas. */
export function watermarkContent(drawing: DrawingContext, canvas: Size, options: CaptionOptions) {
  const size = canvas.width / 25
  drawing.fillStyle = 'white'
  drawing.font = `${size}px Arial`
  drawLines(drawing, canvas, size, options)
}

/** Writes lines of text on an image and returns the path of the new image. */
export default function watermarkImage(path: string, options: CaptionOptions) {
  return renderImage(path, { quality: options.quality, draw: (drawing, canvas) => watermarkContent(drawing, canvas, options) })
}
