import type { Code } from '@/enums'
import type { UserReference } from './user'

/** A user whose position is tracked, with the totals of the day. */
export interface TrackedUser extends UserReference {
  id: number
  /** In meters. */
  today_distance?: number | string
  today_remain_duration?: string
  today_miss_duration?: string
}

/** A period in which the user moved, stayed in one place, or sent no position. */
export interface TrackSegment {
  id: number
  type: Code<'PERSONNEL_TRAJECTORY'>
  type_name: string
  started_at: string
  duration?: string
  /** In meters. */
  distance?: number | string
  start_address?: string
  end_address?: string
  start_latitude?: number | string
  start_longitude?: number | string
}

export interface DayTrack extends TrackedUser {
  last_location_time?: string
  trail_path?: TrackSegment[]
  /** Reported positions, oldest first. `location` is "longitude,latitude". */
  trail_log?: { id: number, location: string }[]
}

/** Last position of a user, with the number of open tasks. */
export interface StaffPosition extends UserReference {
  id: number
  /** "longitude,latitude", or "". */
  location?: string
  not_finish_feedback_count?: number
  not_finish_work_order_count?: number | null
  today_finish_work_order_count?: number | null
  km?: number | string
  last_location_time?: string
}
