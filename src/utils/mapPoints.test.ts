import { expect, it } from 'vitest'
import { parsePosition, toGcj02, toWgs84 } from './mapPoints'

it('parses positions, and returns undefined for other values', () => {
  expect(parsePosition('121.47,31.23')).toEqual({ latitude: 31.23, longitude: 121.47 })
  expect(['', null, 'somewhere'].map(parsePosition)).toEqual([undefined, undefined, undefined])
})

it('converts GPS positions in China only', () => {
  expect(toGcj02({ latitude: 31.1774276, longitude: 121.5272106 })).toEqual({ latitude: 31.175304, longitude: 121.531542 })
  expect(toGcj02({ latitude: 51.5, longitude: -0.12 })).toEqual({ latitude: 51.5, longitude: -0.12 })
  const { latitude, longitude } = toWgs84({ latitude: 31.175304, longitude: 121.531542 })
  expect([latitude, longitude]).toEqual([expect.closeTo(31.1774276, 4), expect.closeTo(121.5272106, 4)])
})
