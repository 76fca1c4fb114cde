interface Point {
  latitude: number
  longitude: number
}

/** Records hold a point as longitude and latitude joined by ",". */
export function readPoint(text?: string | null): Point | undefined {
  const [longitude, latitude] = (text || '').split(',').map(Number)
  return longitude && latitude ? { latitude, longitude } : undefined
}

const tile = 256
/** The pole lies at infinity. */
const highest = 85.05

const worldOf = (zoom: number) => tile * 2 ** zoom

/** Where a point lies on the map of the whole world, in pixels at a zoom. */
export function toPixels({ latitude, longitude }: Point, zoom: number) {
  const sine = Math.sin(Math.max(-highest, Math.min(highest, latitude)) * Math.PI / 180)
  return {
    x: (longitude + 180) / 360 * worldOf(zoom),
    y: (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * worldOf(zoom),
  }
}

export function toPoint({ x, y }: { x: number, y: number }, zoom: number): Point {
  return {
    latitude: Math.atan(Math.sinh(Math.PI * (1 - 2 * y / worldOf(zoom)))) * 180 / Math.PI,
    longitude: x / worldOf(zoom) * 360 - 180,
  }
}

/** A round length in metres that takes about `pixels` at a latitude, and the pixels that it takes. */
export function scaleBar(latitude: number, zoom: number, pixels: number) {
  const perPixel = 40_075_017 * Math.cos(latitude * Math.PI / 180) / worldOf(zoom)
  const power = 10 ** Math.floor(Math.log10(pixels * perPixel))
  const metres = [5, 2, 1].find(step => step * power <= pixels * perPixel)! * power
  return { metres, width: metres / perPixel }
}
