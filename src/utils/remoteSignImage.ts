import { renderImage } from '@/host/canvas'
import type { DrawingContext, Size } from '@/host/canvas'
import { drawLines } from './watermarkImage'
import type { CaptionOptions } from './watermarkImage'

/** Image width for which all sizes in this file are defined: 85 for the QR code and 10 for each margin. */
const baseWidth = 105

/** Draws the caption, scaled to the width of the image. */
export function remoteSignContent(context: DrawingContext, canvas: Size, options: CaptionOptions) {
  const scale = canvas.width / baseWidth
  context.fillStyle = 'black'
  context.font = `${Math.round(9 * scale)}px Arial`
  drawLines(context, canvas, 12 * scale, options)
}

/**
 * Adds a white border and a caption to a QR code, and returns the path of the new image. The QR code isn't resized,
 * otherwise scanners couldn't read it.
 */
export default function remoteSignImage(path: string, options: CaptionOptions) {
  return renderImage(path, {
    layout({ width, height }) {
      const margin = Math.round(width * 10 / 85)
      return { width: width + 2 * margin, height: height + Math.round(4.5 * margin), imageArea: [margin, margin, width, height] }
    },
    quality: options.quality,
    draw: (context, canvas) => remoteSignContent(context, canvas, options),
  })
}
