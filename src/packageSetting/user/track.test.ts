import { expect, it } from 'vitest'
import { Enums } from '@/enums'
import type { TrackSegment } from '@/types/track'
import { addTotals, formatDate, formatWeekday, getTotalTexts, showsOnlyAddress, toMapElements } from './track'

const { MOVE, REMAIN, MISS } = Enums.PERSONNEL_TRAJECTORY

function createSegment(type: TrackSegment['type'], more: Partial<TrackSegment> = {}): TrackSegment {
  return { id: 1, type, type_name: '', started_at: '', start_longitude: '120.7', start_latitude: 31.3, ...more }
}
const createPositions = (...locations: string[]) => locations.map((location, index) => ({ id: index + 1, location }))
const getIconName = ({ iconPath }: { iconPath: string }) => iconPath.split('/').pop()

it.each([
  ['the route and the stays of a day', createPositions('120.7,31.2', '120.8,31.3', '120.9,31.4'), [createSegment(MOVE.v), createSegment(REMAIN.v), createSegment(MISS.v)], 3, ['remain.png', 'move.png', 'end.png']],
  ['a single position', createPositions('120.7,31.2'), [createSegment(MOVE.v)], 1, ['move.png']],
  ['a stay without a route', [], [createSegment(REMAIN.v)], 0, ['remain.png']],
  ['nothing for invalid positions', createPositions('', '0,0'), [createSegment(REMAIN.v, { start_latitude: '', start_longitude: '' })], 0, []],
])('shows %s on the map', (_, trail_log, trail_path, pointCount, icons) => {
  const { points, lines, markers } = toMapElements({ trail_log, trail_path })
  expect([points.length, lines.length, markers.map(getIconName)]).toEqual([pointCount, pointCount ? 1 : 0, icons])
  expect(new Set(markers.map(({ id }) => id)).size).toBe(markers.length)
})

it('shows only the start address of moves without a distance, and of a move at the end of the day', () => {
  const cases: [TrackSegment, boolean][] = [
    [createSegment(MOVE.v, { distance: 900 }), false],
    [createSegment(MOVE.v, { distance: 900 }), true],
    [createSegment(MOVE.v, { distance: '0' }), false],
    [createSegment(MOVE.v, { distance: '' }), false],
    [createSegment(REMAIN.v), true],
  ]
  expect(cases.map(([trackSegment, isLast]) => showsOnlyAddress(trackSegment, isLast))).toEqual([false, true, true, true, false])
})

it('formats totals and dates', () => {
  const user = { id: 5, today_distance: 2500, today_remain_duration: '3时5分' }
  expect(getTotalTexts(user).map(({ text }) => text)).toEqual(['今日里程：2.50km', '今日停留：3时5分', '今日失联：无'])
  expect(addTotals({ ...user, trail_log: [], trail_path: [] }).map_user_card.map(({ content }) => content)).toEqual(['2.50km', '3时5分'])
  const day = new Date(2024, 2, 5).getTime()
  expect(formatDate(day) + formatWeekday(day)).toBe('2024年03月05日周二')
})
