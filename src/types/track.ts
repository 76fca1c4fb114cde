import type { Code } from '@/enums'
import type { PersonName } from './user'

/** Somebody whose trips are tracked, with the totals of a day. */
export interface TrackedUser extends PersonName {
  id: number
  /** metres */
  today_distance?: number | string
  today_remain_duration?: string
  today_miss_duration?: string
}

/** A part of a day on which the person did one thing. */
export interface TrackSegment {
  id: number
  type: Code<'PERSONNEL_TRAJECTORY'>
  type_name: string
  started_at: string
  duration?: string
  /** metres */
  distance?: number | string
  start_address?: string
  end_address?: string
  start_latitude?: number | string
  start_longitude?: number | string
}

export interface DayTrack extends TrackedUser {
  last_location_time?: string
  trail_path?: TrackSegment[]
  /** The reported positions in time order, each longitude and latitude joined by ",". */
  trail_log?: { id: number, location: string }[]
}

/** Where somebody was last, and how much there is still to do. */
export interface StaffPosition extends PersonName {
  id: number
  /** Longitude and latitude joined by ",", or empty. */
  location?: string
  not_finish_feedback_count?: number
  not_finish_work_order_count?: number | null
  today_finish_work_order_count?: number | null
  km?: number | string
  last_location_time?: string
}
