import { redraw } from '@/host/canvas'
import type { Pen, Size } from '@/host/canvas'
import { writeLines } from './watermarkImage'
import type { CaptionOptions } from './watermarkImage'

export function remoteSignContent(pen: Pen, sheet: Size, options: CaptionOptions) {
  pen.fillStyle = 'black'
  pen.font = '9px Arial'
  writeLines(pen, sheet, 12, options)
}

/** Puts a picture, such as a QR code, on a white sheet with a caption below it; answers the path of the new picture. */
export default function remoteSignImage(path: string, options: CaptionOptions) {
  return redraw(path, {
    layout: ({ width, height }) => ({ width: width - 20, height: height + 5, at: [10, 10, width - 40, height - 40] }),
    quality: options.quality,
    draw: (pen, sheet) => remoteSignContent(pen, sheet, options),
  })
}
