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
function getPeriodicOffset(value: number, ...parts: [height: number, length: number][]) {
  return parts.reduce((sum, [height, length]) => sum + height * sin(value / length * PI), 0) * 2 / 3
}

/**
 * Converts a GPS position (WGS-84) to the coordinate system of Chinese maps and of the backend (GCJ-02). They differ by
 * several hundred meters in China, and are identical elsewhere.
 */
export function toGcj02({ latitude, longitude }: Point): Point {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { latitude, longitude }
  const [x, y] = [longitude - 105, latitude - 35]
  const common = getPeriodicOffset(x, [20, 1 / 6], [20, 1 / 2])
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + common
    + getPeriodicOffset(y, [20, 1], [40, 3], [160, 12], [320, 30])
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + common
    + getPeriodicOffset(x, [20, 1], [40, 3], [150, 12], [300, 30])
  const [radius, eccentricitySquared] = [6_378_245, 0.006693421622965943]
  const curvature = 1 - eccentricitySquared * sin(latitude / 180 * PI) ** 2
  const toDegrees = (meters: number, radius: number) => meters * 180 / (radius * PI)
  const rounded = (degrees: number) => Number(degrees.toFixed(6))
  return {
    latitude: rounded(latitude + toDegrees(north, radius * (1 - eccentricitySquared) / curvature ** 1.5)),
    longitude: rounded(longitude + toDegrees(east, radius / sqrt(curvature) * cos(latitude / 180 * PI))),
  }
}

/** Converts a position from GCJ-02 to WGS-84. The result is accurate to a few meters. */
export function toWgs84(point: Point): Point {
  const shifted = toGcj02(point)
  return { latitude: 2 * point.latitude - shifted.latitude, longitude: 2 * point.longitude - shifted.longitude }
}
