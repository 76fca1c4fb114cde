import { renderImage } from '@/host/canvas'
import type { DrawingContext, Size } from '@/host/canvas'
import { writeLines } from './watermarkImage'
import type { CaptionOptions } from './watermarkImage'

/** Image width for which the sizes below are defined. They are scaled for other widths. */
const plainWidth = 105

export function remoteSignContent(pen: DrawingContext, sheet: Size, options: CaptionOptions) {
  const scale = sheet.width / plainWidth
  pen.fillStyle = 'black'
  pen.font = `${Math.round(9 * scale)}px Arial`
  writeLines(pen, sheet, 12 * scale, options)
}

/**
 * Adds a white border and a caption to a QR code, and returns the path of the new image. The QR code isn't resized,
 * otherwise scanners couldn't read it.
 */
export default function remoteSignImage(path: string, options: CaptionOptions) {
  return renderImage(path, {
    layout({ width, height }) {
      const margin = Math.round(width * 10 / 85)
      return { width: width + 2 * margin, height: height + Math.round(4.5 * margin), at: [margin, margin, width, height] }
    },
    quality: options.quality,
    draw: (pen, sheet) => remoteSignContent(pen, sheet, options),
  })
}
