import { dateDaysAgo, formatTime } from '../core/time'
import type { StoredUser } from './people'
import { findNearestPlace } from './regions'

/** A position that a phone has reported. */
export interface PositionReport {
  id: number
  user_id: number
  time: string
  /** Longitude and latitude separated by a comma. */
  location: string
  address: string
}

interface Stop { from: number, to: number, east: number, north: number, street?: string }

/**
 * Stops of a working day. `from` and `to` are minutes of the day. `east` and `north` are the distance from the user's
 * stored position in degrees, before `createRoute` varies it.
 */
const stops: Stop[] = [
  { from: 510, to: 540, east: 0, north: 0 },
  { from: 565, to: 680, east: 0.031, north: 0.018, street: '星湖街 328 号' },
  { from: 700, to: 825, east: 0.047, north: -0.012, street: '长阳街 133 号' },
  { from: 880, to: 1000, east: 0.012, north: -0.029, street: '胜浦路 168 号' },
  { from: 1025, to: 1050, east: 0.006, north: -0.009, street: '通园路 80 号' },
]

const formatMinute = (minute: number) => [Math.floor(minute / 60), minute % 60, 0].map(part => String(part).padStart(2, '0')).join(':')

/**
 * Creates the position reports of a day. There are none between stops that are more than 30 minutes apart, as if the
 * phone was offline.
 */
function createRoute(home: string, variant: number): Omit<PositionReport, 'id' | 'user_id'>[] {
  const { path, address } = findNearestPlace(home)
  const [lng, lat] = home.split(',').map(Number)
  const [eastFactor, northFactor] = [variant % 2 ? -1 : 1, 0.6 + variant % 5 / 5]
  const getPosition = (east: number, north: number) => `${(lng + east * eastFactor).toFixed(6)},${(lat + north * northFactor).toFixed(6)}`
  return stops.flatMap(({ from, to, east, north, street }, index) => {
    const fullAddress = street ? [...path.map(({ name }) => name), street].join('') : address.replaceAll(' ', '')
    const stopReports = Array.from(
      { length: (to - from) / 5 + 1 },
      (_, i) => ({ time: formatMinute(from + i * 5), location: getPosition(east, north), address: fullAddress }),
    )
    const next = stops[index + 1]
    if (!next || next.from - to > 30)
      return stopReports
    const steps = (next.from - to) / 5
    const driveReports = Array.from({ length: steps - 1 }, (_, i) => {
      const distanceShare = (i + 1) / steps
      const bend = Math.sin(distanceShare * Math.PI) * 0.006
      return {
        time: formatMinute(to + (i + 1) * 5),
        location: getPosition(east + (next.east - east) * distanceShare + bend, north + (next.north - north) * distanceShare + bend),
        address: fullAddress,
      }
    })
    return [...stopReports, ...driveReports]
  })
}

/**
 * Creates the position reports of the last 7 days. Service staff have a route for each day except one, other users only
 * one position.
 */
export function seedTracks(users: StoredUser[]) {
  const now = formatTime(new Date())
  const days = Array.from({ length: 7 }, (_, index) => ({ index, day: dateDaysAgo(6 - index) }))
  const position_report = users.filter(({ location }) => location).flatMap((user) => {
    const isServiceStaff = user.role_id === 4 || user.role_id === 5
    return days.filter(({ index }) => isServiceStaff ? index !== user.id % 5 : index === 5).flatMap(({ day, index }) =>
      (isServiceStaff
        ? createRoute(user.location, index + user.id)
        : [{ time: formatMinute(1050), location: user.location, address: findNearestPlace(user.location).address }])
        .map(report => ({ ...report, user_id: user.id, time: `${day} ${report.time}` })))
  }).filter(({ time }) => time <= now).map((report, index): PositionReport => ({ id: index + 1, ...report }))
  return { position_report }
}
