import { withTimeout } from '@/utils/timing'
// #ifdef H5
import { createBrowserSurface } from './browserSurface'
// #endif
import { getUsablePath } from './fileStore'
import { createNativeSurface, PageLeftError } from './surface'
import type { DrawingContext, Size, Surface } from './surface'

export type { DrawingContext, Size }

interface RenderOptions {
  /**
   * Returns the size of the canvas for an image of this size, and where to draw the image: x, y, width, height. By
   * default, the image fills the canvas and is scaled down if it is too large.
   */
  layout?: (image: Size) => Size & { imageArea?: [number, number, number, number] }
  /** Draws on top of the image, or on the empty background if there is none. */
  draw?: (context: DrawingContext, canvas: Size) => void
  quality?: number
}

/** Returns the size of the canvas for an image. WeChat only supports canvases up to 4096 px wide and high. */
function limitSize({ width, height }: Size): Size {
  const scale = Math.min(1, 4096 / Math.max(width, height))
  return { width: Math.round(width * scale), height: Math.round(height * scale) }
}

function createSurface(): Surface {
  // #ifdef H5
  return createBrowserSurface()
  // #endif
  // #ifndef H5
  return createNativeSurface()
  // #endif
}

let previousRender: Promise<unknown> = Promise.resolve()

/** Renders the image at `path`, if set, on a white background, then calls `draw`. Returns the path of the JPEG. */
export function renderImage(path: string | undefined, options: RenderOptions): Promise<string> {
  // One at a time, because several large photos would exceed a phone's memory.
  const rendered = previousRender.then(() => withTimeout(60_000, renderOnCurrentPage(path, options)))
  previousRender = rendered.catch(() => {})
  return rendered
}

/** In the phone app, a page renders the image. If the user leaves it, rendering starts again on the next page. */
function renderOnCurrentPage(path: string | undefined, options: RenderOptions): Promise<string> {
  return renderOnce(path, options).catch((reason) => {
    if (reason instanceof PageLeftError)
      return renderOnCurrentPage(path, options)
    throw reason
  })
}

async function renderOnce(path: string | undefined, { layout = limitSize, draw, quality }: RenderOptions) {
  const surface = createSurface()
  const source = path ? await surface.load(await getUsablePath(path)) : undefined
  const turns = source?.turns ?? 0
  const toRotatedSize = ({ width, height }: Size) => turns % 2 ? { width: height, height: width } : { width, height }
  const canvas = layout(toRotatedSize(source ?? { width: 0, height: 0 }))
  const context = await surface.open({ width: canvas.width, height: canvas.height })
  const [x, y, drawnWidth, drawnHeight] = canvas.imageArea ?? [0, 0, canvas.width, canvas.height]
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  if (source) {
    const { width, height } = toRotatedSize({ width: drawnWidth, height: drawnHeight })
    context.save()
    context.translate(x + drawnWidth / 2, y + drawnHeight / 2)
    context.rotate(turns * Math.PI / 2)
    context.drawImage(source.image, -width / 2, -height / 2, width, height)
    context.restore()
  }
  draw?.(context, canvas)
  return surface.save(quality)
}
