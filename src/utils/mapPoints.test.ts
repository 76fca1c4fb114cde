import { expect, it } from 'vitest'
import { fitPoints, getScaleBar, parsePosition, toGcj02, toPixels, toPoint } from './mapPoints'

it('converts positions to pixels and back', () => {
  expect(toPixels({ latitude: 0, longitude: 0 }, 1)).toEqual({ x: 256, y: 256 })
  const shanghai = { latitude: 31.230416, longitude: 121.473701 }
  const back = toPoint(toPixels(shanghai, 16), 16)
  expect(back.latitude).toBeCloseTo(shanghai.latitude, 8)
  expect(back.longitude).toBeCloseTo(shanghai.longitude, 8)
  // y increases to the south, and x to the east.
  const { x, y } = toPixels(shanghai, 10)
  const other = toPixels({ latitude: 39.9, longitude: 116.4 }, 10)
  expect([other.x < x, other.y < y]).toEqual([true, true])
})

it.each([[0, 16, 200], [60, 16, 100], [31, 5, 200_000]])('returns a round distance for the scale at latitude %i and zoom %i', (latitude, zoom, meters) => {
  const bar = getScaleBar(latitude, zoom, 90)
  expect(bar.meters).toBe(meters)
  expect(bar.width).toBeLessThanOrEqual(90)
  expect(bar.width).toBeGreaterThan(35)
})

it('returns the center and zoom level that show all points', () => {
  const points = [{ latitude: 31, longitude: 120 }, { latitude: 32, longitude: 122 }, { latitude: 31.2, longitude: 121 }]
  const { center, zoom } = fitPoints(points, 300, 500)
  const [left, right] = points.map(point => toPixels(point, zoom).x)
  expect(right - left).toBeLessThanOrEqual(300)
  expect(right - left).toBeGreaterThan(150)
  expect(center.longitude).toBeCloseTo(121)
  expect(fitPoints(points.slice(0, 1), 300, 500)).toMatchObject({ zoom: 16 })
})

it('parses positions, and returns undefined for other values', () => {
  expect(parsePosition('121.47,31.23')).toEqual({ latitude: 31.23, longitude: 121.47 })
  expect(['', null, 'somewhere'].map(parsePosition)).toEqual([undefined, undefined, undefined])
})

it('converts GPS positions in China only', () => {
  expect(toGcj02({ latitude: 31.1774276, longitude: 121.5272106 })).toEqual({ latitude: 31.175304, longitude: 121.531542 })
  expect(toGcj02({ latitude: 51.5, longitude: -0.12 })).toEqual({ latitude: 51.5, longitude: -0.12 })
})
