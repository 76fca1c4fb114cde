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

const drawsInWorkers = typeof OffscreenCanvas !== 'undefined'

/** Browsers without such canvases have no bitmaps either, or leave photos lying on their side in them. */
async function elementOf(file: File) {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  await image.decode().finally(() => URL.revokeObjectURL(image.src))
  return image
}

export function browserSurface(): Surface {
  const steps: Step[] = []
  const call = (name: string) => (...given: unknown[]) => { steps.push([name, given]) }
  const pen = new Proxy({ fillRect: call('fillRect'), fillText: call('fillText'), drawImage: call('drawImage') }, {
    set: (_, name: string, given) => steps.push([name, given]) > 0,
  })
  const images: (ImageBitmap | HTMLImageElement)[] = []
  let sheet: Size
  return {
    async load(path) {
      const file = await fileAt(path)
      const image = await (drawsInWorkers ? createImageBitmap(file) : elementOf(file))
      images.push(image)
      return { image, width: image.width, height: image.height }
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
