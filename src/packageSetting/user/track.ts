import dayjs from 'dayjs'
import { Enums } from '@/enums'
import { siteInfo } from '@/siteInfo'
import { colors } from '@/theme'
import type { MapLine, MapMarker } from '@/types/place'
import type { DayTrack, TrackedUser, TrackSegment } from '@/types/track'
import { parsePosition } from '@/utils/mapPoints'
import { setMorKm } from '@/utils/util'

const { MOVE, REMAIN, MISS } = Enums.PERSONNEL_TRAJECTORY

export const segmentColors = { [MOVE.v]: colors.main, [REMAIN.v]: '#FD8A25', [MISS.v]: '#FF0000' }

/** Center of a map until a position is known. */
export const defaultCenter = { latitude: 35.113, longitude: 117.165 }

/** Values of the prop `check` of the user cards: whether the page shows the track on a map or as text. */
export const mapMode = Enums.BOOL.YES.v
export const textMode = Enums.BOOL.NO.v
export const modes = [{ value: mapMode, name: '地图' }, { value: textMode, name: '文本' }]

/** Track of one day, with the totals that its card shows. */
export type TrackWithTotals = ReturnType<typeof addTotals>

export function addTotals(track: DayTrack) {
  return {
    ...track,
    map_user_card: [
      { id: 1, name: '里程', content: setMorKm(track.today_distance), background: segmentColors[MOVE.v] },
      { id: 2, name: '停留', content: track.today_remain_duration, background: segmentColors[REMAIN.v] },
    ],
  }
}

export function getTotalTexts({ today_distance, today_remain_duration, today_miss_duration }: TrackedUser) {
  return [
    { text: `今日里程：${setMorKm(today_distance)}`, color: segmentColors[MOVE.v] },
    { text: `今日停留：${today_remain_duration || Enums.EMPTY_TEXT}`, color: segmentColors[REMAIN.v] },
    { text: `今日失联：${today_miss_duration || Enums.EMPTY_TEXT}`, color: segmentColors[MISS.v] },
  ]
}

export const formatDate = (day: number) => dayjs(day).format('YYYY年MM月DD日')
export const formatWeekday = (day: number) => `周${'日一二三四五六'[new Date(day).getDay()]}`

export const getStartPosition = ({ start_longitude, start_latitude }: TrackSegment) => parsePosition(`${start_longitude},${start_latitude}`)

/** Returns the map elements for a day: the route, its start and end, and each stay. */
export function toMapElements({ trail_log = [], trail_path = [] }: Pick<DayTrack, 'trail_log' | 'trail_path'>) {
  const points = trail_log.flatMap(({ location }) => parsePosition(location) ?? [])
  const stays = trail_path.filter(({ type }) => type === REMAIN.v).flatMap(segment => getStartPosition(segment) ?? [])
  const lines: MapLine[] = points.length ? [{ points, color: '#40ac44', width: 5, arrowLine: true, borderWidth: 1 }] : []
  // The start and the end come last, because the last marker at a position covers the others.
  const markers = [
    ...stays.map(point => ({ ...point, iconPath: `${siteInfo.iconsRoot}filetype/remain.png` })),
    ...points.slice(0, 1).map(point => ({ ...point, iconPath: '/static/map/move.png' })),
    ...points.slice(1).slice(-1).map(point => ({ ...point, iconPath: '/static/map/end.png' })),
  ]
  // Uses the index as the ID, because the IDs of positions and segments can be the same.
  return { points, lines, markers: markers.map((marker, id): MapMarker => ({ ...marker, id, width: 30, height: 40 })) }
}

/**
 * Whether the timeline shows only the start address of a segment. This applies to moves without a distance, and to the
 * last segment if it is a move.
 */
export const showsOnlyAddress = ({ type, distance }: TrackSegment, isLast: boolean) => type === MOVE.v && (isLast || !Number(distance))
