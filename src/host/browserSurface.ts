import { createPath, loadFile } from './browserFiles'
import type { Size, Surface } from './surface'
import { UserError } from '@/utils/userError'

/** A method call on the 2D context with its arguments, or the value of one of its properties. */
type Step = [name: string, value: any]

/**
 * Runs the steps on a canvas. Can't use anything outside of this function, because the worker only gets its source
 * code.
 */
function draw(canvas: any, size: Size, steps: Step[]) {
  canvas.width = size.width
  canvas.height = size.height
  const context = canvas.getContext('2d')
  for (const [name, value] of steps) {
    if (typeof context[name] === 'function')
      context[name](...value)
    else
      context[name] = value
  }
  return canvas
}

function getWorkerSource() {
  return `const draw = ${draw}
onmessage = ({ data: [size, steps, options] }) => Promise.resolve()
  .then(() => draw(new OffscreenCanvas(1, 1), size, steps).convertToBlob(options))
  .then(blob => postMessage(blob), () => postMessage(null))`
}

/** Renders in a worker, because a large photo would block the page for up to a second on a phone. */
function renderInWorker(size: Size, steps: Step[], options: object, images: ImageBitmap[]) {
  const source = URL.createObjectURL(new Blob([getWorkerSource()], { type: 'text/javascript' }))
  const worker = new Worker(source)
  return new Promise<Blob | null>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = ({ message }) => reject(new Error(message))
    worker.postMessage([size, steps, options], images)
  }).finally(() => {
    worker.terminate()
    URL.revokeObjectURL(source)
  })
}

function renderOnPage(size: Size, steps: Step[], { type, quality }: { type: string, quality?: number }) {
  const canvas: HTMLCanvasElement = draw(document.createElement('canvas'), size, steps)
  return new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality))
    // Frees the memory, which is limited on iPhones.
    .finally(() => { canvas.width = 0 })
}

/**
 * Whether images can be rendered in a worker. Chrome before 88 ignores the orientation of photos there. It also lacks
 * `aspect-ratio`, so this property identifies these versions.
 */
const canRenderInWorker = typeof OffscreenCanvas !== 'undefined' && CSS.supports('aspect-ratio', '1')

/**
 * Returns how many quarter turns to the right the photo still needs, because Chrome before 81 and iOS before 13.4
 * ignore its EXIF orientation.
 */
async function getQuarterTurns(file: File) {
  if (CSS.supports('image-orientation', 'from-image'))
    return 0
  const start = new Uint8Array(await new Response(file.slice(0, 65536)).arrayBuffer())
  // The EXIF orientation: tag, type, count and value, in either byte order.
  const orientation = /,(?:1,18,0,3,0,0,0,1,0|18,1,3,0,1,0,0,0),(\d),/.exec(start.join())?.[1]
  return { 6: 1, 3: 2, 8: 3 }[orientation ?? ''] ?? 0
}

async function loadImageElement(file: File) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  await image.decode().finally(() => URL.revokeObjectURL(image.src))
  return image
}

export function createBrowserSurface(): Surface {
  const steps: Step[] = []
  const recordCall = (name: string) => (...value: unknown[]) => { steps.push([name, value]) }
  const calls = ['fillRect', 'fillText', 'save', 'translate', 'rotate', 'drawImage', 'restore']
  // Only records the steps. `save` runs them, if possible in a worker.
  const context = new Proxy(Object.fromEntries(calls.map(name => [name, recordCall(name)])), {
    set: (_, name: string, value) => steps.push([name, value]) > 0,
  })
  const images: (ImageBitmap | HTMLImageElement)[] = []
  let canvasSize: Size
  return {
    async load(path) {
      const file = await loadFile(path)
      const image = await (canRenderInWorker ? createImageBitmap(file) : loadImageElement(file))
      images.push(image)
      return { image, width: image.width, height: image.height, turns: await getQuarterTurns(file) }
    },
    async open(size) {
      canvasSize = size
      return context as any
    },
    async save(quality) {
      const options = { type: 'image/jpeg', quality }
      const blob = await (canRenderInWorker
        ? renderInWorker(canvasSize, steps, options, images as ImageBitmap[])
        : renderOnPage(canvasSize, steps, options))
      if (!blob)
        throw new UserError('图片过大')
      return createPath(new File([blob], 'picture.jpg', { type: blob.type }))
    },
  }
}
