import { within } from '@/utils/timing'
// #ifdef H5
import { browserSurface } from './browserSurface'
// #endif
import { openStored } from './fileStore'
import { nativeSurface, PageLeft } from './surface'
import type { Pen, Size, Surface } from './surface'

export type { Pen, Size }

interface Redrawing {
  /** The sheet for a picture of this size, and where on it the picture lies: x, y, width, height. */
  layout?: (picture: Size) => Size & { at?: [number, number, number, number] }
  /** Draws over the picture. */
  draw?: (pen: Pen, sheet: Size) => void
  quality?: number
}

/** A layout that makes a picture fit into a square. */
export function fitInto(side: number) {
  return ({ width, height }: Size): Size => {
    const scale = Math.min(1, side / Math.max(width, height))
    return { width: Math.round(width * scale), height: Math.round(height * scale) }
  }
}

function createSurface(): Surface {
  // #ifdef H5
  return browserSurface()
  // #endif
  // #ifndef H5
  return nativeSurface()
  // #endif
}

let previous: Promise<unknown> = Promise.resolve()

/** Draws a picture anew, or a new one, on white, and answers the path of the resulting JPEG. */
export function redraw(path: string | undefined, redrawing: Redrawing): Promise<string> {
  // One after the other: a batch of large photos would not fit into a phone's memory.
  const drawn = previous.then(() => within(60_000, drawOnPage(path, redrawing)))
  previous = drawn.catch(() => {})
  return drawn
}

/** Whoever leaves the page takes the drawing along: it begins anew on the next one. */
function drawOnPage(path: string | undefined, redrawing: Redrawing): Promise<string> {
  return drawAnew(path, redrawing).catch((reason) => {
    if (reason instanceof PageLeft)
      return drawOnPage(path, redrawing)
    throw reason
  })
}

async function drawAnew(path: string | undefined, { layout = size => size, draw, quality }: Redrawing) {
  const surface = createSurface()
  const picture = path ? await surface.load(await openStored(path)) : undefined
  const turns = picture?.turns ?? 0
  const turned = ({ width, height }: Size) => turns % 2 ? { width: height, height: width } : { width, height }
  const sheet = layout(turned(picture ?? { width: 0, height: 0 }))
  const pen = await surface.open({ width: sheet.width, height: sheet.height })
  const [x, y, drawnWidth, drawnHeight] = sheet.at ?? [0, 0, sheet.width, sheet.height]
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, sheet.width, sheet.height)
  if (picture) {
    const { width, height } = turned({ width: drawnWidth, height: drawnHeight })
    pen.save()
    pen.translate(x + drawnWidth / 2, y + drawnHeight / 2)
    pen.rotate(turns * Math.PI / 2)
    pen.drawImage(picture.image, -width / 2, -height / 2, width, height)
    pen.restore()
  }
  draw?.(pen, sheet)
  return surface.save(quality)
}
