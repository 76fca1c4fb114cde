import { general } from '../../src/enums/general'
import type { DayTrack, TrackSegment } from '../../src/types/track'
import { guarded } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'
import { getModule } from '../core/registry'
import { formatDay, formatDuration, secondsBetween } from '../core/time'
import { matchesName, paginate } from '../core/query'
import { isClosed } from '../records/deviceOrders'
import { settingsOf } from '../records/enterprise'
import type { StoredUser } from '../records/people'
import { getKilometers } from '../records/regions'
import type { PositionReport } from '../records/tracks'
import { getUserSummary } from './people'

const { MOVE, REMAIN, MISS } = general.PERSONNEL_TRAJECTORY

/** Seconds without a position report after which a phone counts as offline. */
const offlineThreshold = 30 * 60

const getMeters = (from: PositionReport, to: PositionReport) => Math.round(getKilometers(from.location, to.location)! * 1000)

function getSegmentKind(from: PositionReport, to: PositionReport) {
  if (secondsBetween(from.time, to.time) > offlineThreshold)
    return MISS
  return getMeters(from, to) ? MOVE : REMAIN
}

/** Splits the reports of a day into segments in which the user moves, stays in one place, or is offline. */
function splitIntoSegments(reports: PositionReport[]) {
  const segments: { kind: typeof MOVE | typeof REMAIN | typeof MISS, reports: PositionReport[] }[] = []
  reports.slice(1).forEach((report, index) => {
    const kind = getSegmentKind(reports[index], report)
    const last = segments.at(-1)
    if (last?.kind === kind)
      last.reports.push(report)
    else
      segments.push({ kind, reports: [reports[index], report] })
  })
  return segments.map(({ kind, reports }) => ({
    kind,
    start: reports[0],
    end: reports.at(-1)!,
    seconds: secondsBetween(reports[0].time, reports.at(-1)!.time),
    meters: kind === MOVE ? reports.slice(1).reduce((sum, report, index) => sum + getMeters(reports[index], report), 0) : 0,
  }))
}

type Segment = ReturnType<typeof splitIntoSegments>[number]

function describeSegment({ kind, start, end, seconds, meters }: Segment): TrackSegment {
  const [start_longitude, start_latitude] = start.location.split(',')
  return {
    id: start.id,
    type: kind.v,
    type_name: kind.name,
    started_at: start.time.slice(11, 16),
    duration: formatDuration(seconds),
    distance: meters,
    start_address: start.address,
    end_address: end.address,
    start_latitude,
    start_longitude,
  }
}

function getReports({ store }: Context, id: number, day = '') {
  return store.position_report.filter(({ user_id, time }) => user_id === id && time.startsWith(day))
}

function getDayTrack(context: Context, user: StoredUser, day: string): DayTrack {
  const reports = getReports(context, user.id, day)
  const segments = splitIntoSegments(reports)
  const getTotalDuration = (kind: Segment['kind']) => {
    const seconds = segments.filter(segment => segment.kind === kind).reduce((sum, segment) => sum + segment.seconds, 0)
    return seconds ? formatDuration(seconds) : ''
  }
  const last = reports.at(-1)
  return {
    ...getUserSummary(context.store, user.id),
    id: user.id,
    today_distance: segments.reduce((sum, { meters }) => sum + meters, 0),
    today_remain_duration: getTotalDuration(REMAIN),
    today_miss_duration: getTotalDuration(MISS),
    last_location_time: last?.time ?? '',
    // Adds the last position as the end of the track.
    trail_path: [...segments, ...last ? [{ kind: MOVE, start: last, end: last, seconds: 0, meters: 0 }] : []].map(describeSegment),
    trail_log: reports.map(({ id, location }) => ({ id, location })),
  }
}

function getStaff({ store, enterpriseId }: Context) {
  return store.user.filter(({ enterprise_id, del, is_enable }) => enterprise_id === enterpriseId && del !== 1 && is_enable !== 2)
}

/** Lists users with their last position, and counts their open repair orders and those finished today. */
const listPositions: Operation = (context) => {
  const { store, user } = context
  const today = formatDay(new Date())
  const getLastReport = (id: number) => getReports(context, id).at(-1)
  const ownLocation = getLastReport(user.id)?.location
  return {
    data: getModule('user')!.select(context).map((row) => {
      const report = getLastReport(row.id)
      const orders = store.device_order.filter(({ del, handler_ids }) => del !== 1 && handler_ids.includes(row.id))
      return {
        ...row,
        location: report?.location ?? '',
        last_location_time: report?.time ?? '',
        km: getKilometers(ownLocation, report?.location) ?? '',
        not_finish_feedback_count: 0,
        not_finish_work_order_count: orders.filter(order => !isClosed(order)).length,
        today_finish_work_order_count: orders.filter(order => isClosed(order) && order.finish_time?.startsWith(today)).length,
      }
    }),
  }
}

export const operations: Operations = {
  '/user/trail_user_list': guarded('config.user', (context) => {
    const trackedIds = String(settingsOf(context.store, context.enterpriseId).new_work_order.supervision_user_ids ?? '').split(',')
    const users = getStaff(context)
      .filter(({ id, real_name }) => trackedIds.includes(String(id)) && matchesName(real_name, context.params.keyword))
    const { data, count } = paginate(users, context.params)
    return { data: data.map((user) => {
      const { trail_path, trail_log, last_location_time, ...totals } = getDayTrack(context, user, formatDay(new Date()))
      return totals
    }), count }
  }),
  '/user/trail_detail': guarded('config.user', (context) => {
    const { id, date } = context.params
    const user = getStaff(context).find(user => user.id === Number(id)) ?? rejectRequest('用户不存在')
    // If the app sends a time instead of a day, it is in China's time zone.
    return { data: getDayTrack(context, user, date.length > 10 ? formatDay(`${date.replace(' ', 'T')}+08:00`) : date) }
  }),
  '/user/map_user_list': guarded('config.user', listPositions),
  '/user/new_work_order_node_handler_selector': listPositions,
}
