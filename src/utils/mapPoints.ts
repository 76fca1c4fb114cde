interface Point {
  latitude: number
  longitude: number
}

/** Parses a position from a record: longitude and latitude, separated by ",". */
export function parsePosition(text?: string | null): Point | undefined {
  const [longitude, latitude] = (text || '').split(',').map(Number)
  return longitude && latitude ? { latitude, longitude } : undefined
}

const { PI, abs, cos, sin, sqrt } = Math

/** Returns the periodic part of the offset that `toGcj02` adds. */
const getPeriodicOffset = (value: number, ...parts: [height: number, length: number][]) => parts.reduce((sum, [height, length]) => sum + height * sin(value / length * PI), 0) * 2 / 3

/**
 * Converts a GPS position (WGS-84) to the coordinate system of Chinese maps and of the backend (GCJ-02). They differ by
 * several hundred meters in China, and are identical elsewhere.
 */
export function toGcj02({ latitude, longitude }: Point): Point {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { latitude, longitude }
  const [x, y] = [longitude - 105, latitude - 35]
  const common = getPeriodicOffset(x, [20, 1 / 6], [20, 1 / 2])
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + common + getPeriodicOffset(y, [20, 1], [40, 3], [160, 12], [320, 30])
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + common + getPeriodicOffset(x, [20, 1], [40, 3], [150, 12], [300, 30])
  const [radius, eccentricitySquared] = [6_378_245, 0.006693421622965943]
  const curvature = 1 - eccentricitySquared * sin(latitude / 180 * PI) ** 2
  const toDegrees = (meters: number, radius: number) => meters * 180 / (radius * PI)
  const rounded = (degrees: number) => Number(degrees.toFixed(6))
  return {
    latitude: rounded(latitude + toDegrees(north, radius * (1 - eccentricitySquared) / curvature ** 1.5)),
    longitude: rounded(longitude + toDegrees(east, radius / sqrt(curvature) * cos(latitude / 180 * PI))),
  }
}

const tileSize = 256
/** Maximum latitude. The map projection can't show the poles. */
const maxLatitude = 85.05

const getWorldSize = (zoom: number) => tileSize * 2 ** zoom

/** Returns the position of a point on the world map, in pixels at this zoom level. */
export function toPixels({ latitude, longitude }: Point, zoom: number) {
  const sine = Math.sin(Math.max(-maxLatitude, Math.min(maxLatitude, latitude)) * Math.PI / 180)
  return {
    x: (longitude + 180) / 360 * getWorldSize(zoom),
    y: (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * getWorldSize(zoom),
  }
}

export function toPoint({ x, y }: { x: number, y: number }, zoom: number): Point {
  return {
    latitude: Math.atan(Math.sinh(Math.PI * (1 - 2 * y / getWorldSize(zoom)))) * 180 / Math.PI,
    longitude: x / getWorldSize(zoom) * 360 - 180,
  }
}

/** Returns the center of the points, and the highest zoom level (from 3 to 16) at which they fit into the view. */
export function fitPoints(points: Point[], width: number, height: number) {
  const all = points.map(point => toPixels(point, 0))
  const getRange = (values: number[]) => ({ low: Math.min(...values), high: Math.max(...values) })
  const [x, y] = [getRange(all.map(({ x }) => x)), getRange(all.map(({ y }) => y))]
  const scale = Math.min(Math.max(width, 1) / (x.high - x.low), Math.max(height, 1) / (y.high - y.low))
  return {
    center: toPoint({ x: (x.low + x.high) / 2, y: (y.low + y.high) / 2 }, 0),
    zoom: Math.max(3, Math.min(16, Math.log2(scale))),
  }
}

/** In meters. */
const earthCircumference = 40_075_017

const getMetersPerPixel = (latitude: number, zoom: number) => earthCircumference * Math.cos(latitude * Math.PI / 180) / getWorldSize(zoom)

export const metersToPixels = (meters: number, latitude: number, zoom: number) => meters / getMetersPerPixel(latitude, zoom)

/** Returns a round distance in meters for the scale of the map, and its width, which is at most `pixels`. */
export function getScaleBar(latitude: number, zoom: number, pixels: number) {
  const perPixel = getMetersPerPixel(latitude, zoom)
  const power = 10 ** Math.floor(Math.log10(pixels * perPixel))
  const meters = [5, 2, 1].find(step => step * power <= pixels * perPixel)! * power
  return { meters, width: meters / perPixel }
}
