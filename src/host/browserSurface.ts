import { fileAt, pathOf } from './browserFiles'
import type { Size, Surface } from './surface'
import { Explained } from '@/utils/explained'

/** A call of the pen with its arguments, or a property that it was given. */
type Step = [name: string, given: any]

/** Stands on its own feet, because a worker gets it as text. */
function draw(canvas: any, size: Size, steps: Step[]) {
  canvas.width = size.width
  canvas.height = size.height
  const pen = canvas.getContext('2d')
  for (const [name, given] of steps) {
    if (typeof pen[name] === 'function')
      pen[name](...given)
    else
      pen[name] = given
  }
  return canvas
}

function workerSource() {
  return `const draw = ${draw}
onmessage = ({ data: [size, steps, options] }) => Promise.resolve()
  .then(() => draw(new OffscreenCanvas(1, 1), size, steps).convertToBlob(options))
  .then(picture => postMessage(picture), () => postMessage(null))`
}

/** A large photo keeps a phone busy for a second: the page goes on meanwhile. */
function drawInWorker(size: Size, steps: Step[], options: object, images: ImageBitmap[]) {
  const source = URL.createObjectURL(new Blob([workerSource()], { type: 'text/javascript' }))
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

function drawOnPage(size: Size, steps: Step[], { type, quality }: { type: string, quality?: number }) {
  const canvas: HTMLCanvasElement = draw(document.createElement('canvas'), size, steps)
  return new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality))
}

/** Others have no bitmaps either, or leave photos lying on their side in them, as Chrome before 88, which brought the sign. */
const drawsInWorkers = typeof OffscreenCanvas !== 'undefined' && CSS.supports('aspect-ratio', '1')

/** What the camera has noted, where the browser itself overlooks it: Chrome before 81 and iPhones before iOS 13.4. */
async function turnsOf(file: File) {
  if (CSS.supports('image-orientation', 'from-image'))
    return 0
  const start = new Uint8Array(await new Response(file.slice(0, 65536)).arrayBuffer())
  // The number of the note, its kind and its length, in either order of bytes.
  const note = /,(?:1,18,0,3,0,0,0,1,0|18,1,3,0,1,0,0,0),(\d),/.exec(start.join())?.[1]
  return { 6: 1, 3: 2, 8: 3 }[note ?? ''] ?? 0
}

async function elementOf(file: File) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  await image.decode().finally(() => URL.revokeObjectURL(image.src))
  return image
}

export function browserSurface(): Surface {
  const steps: Step[] = []
  const call = (name: string) => (...given: unknown[]) => { steps.push([name, given]) }
  const calls = ['fillRect', 'fillText', 'save', 'translate', 'rotate', 'drawImage', 'restore']
  const pen = new Proxy(Object.fromEntries(calls.map(name => [name, call(name)])), {
    set: (_, name: string, given) => steps.push([name, given]) > 0,
  })
  const images: (ImageBitmap | HTMLImageElement)[] = []
  let sheet: Size
  return {
    async load(path) {
      const file = await fileAt(path)
      const image = await (drawsInWorkers ? createImageBitmap(file) : elementOf(file))
      images.push(image)
      return { image, width: image.width, height: image.height, turns: await turnsOf(file) }
    },
    async open(size) {
      sheet = size
      return pen as any
    },
    async save(quality) {
      const options = { type: 'image/jpeg', quality }
      const picture = await (drawsInWorkers ? drawInWorker(sheet, steps, options, images as ImageBitmap[]) : drawOnPage(sheet, steps, options))
      if (!picture)
        throw new Explained('图片过大')
      return pathOf(new File([picture], 'picture.jpg', { type: picture.type }))
    },
  }
}
