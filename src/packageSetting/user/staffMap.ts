import { colors } from '@/theme'
import { callout } from '@/components/place/callout'
import { avatarOf } from '@/components/people/avatar'
import { displayName } from '@/components/workChat/names'
import { siteInfo } from '@/siteInfo'
import type { MapLine, MapMarker } from '@/types/place'
import type { StaffPosition } from '@/types/track'
import { readPoint } from '@/utils/mapPoints'

/** Initial state from a page that needs a user for its work order. */
export interface Choice {
  /** Position of the customer: "longitude,latitude". */
  location?: string
  customerName?: string
  isEdit?: boolean
}

const picture = { width: 40, height: 40 }

/**
 * Returns the map elements for all users whose position is known. If a work order is being assigned, they include the
 * customer and a line from each user to the customer.
 */
export function drawStaff(staff: StaffPosition[], { location, customerName = '', isEdit }: Choice) {
  const located = staff.flatMap((member) => {
    const point = readPoint(member.location)
    return point ? { member, point } : []
  })
  const customer = isEdit ? readPoint(location) : undefined
  const markers = located.map(({ member, point }): MapMarker => {
    const { id, avatar, not_finish_feedback_count, not_finish_work_order_count } = member
    const open = Number(not_finish_feedback_count ?? 0) + Number(not_finish_work_order_count ?? 0)
    return { id, ...point, ...picture, iconPath: avatarOf(avatar), callout: callout(`${displayName(member)}(${open}个服务工单)`) }
  })
  const lines = customer ? located.map(({ point }): MapLine => ({ points: [point, customer], color: colors.main, width: 3 })) : []
  return {
    lines,
    markers: customer
      ? [...markers, { id: 0, ...customer, ...picture, iconPath: `${siteInfo.wechatImgRoot}/map_location.png`, callout: callout(customerName, { color: '#ffffff', bgColor: '#ffa318' }) }]
      : markers,
  }
}

const isThere = (value: unknown) => value !== undefined && value !== null

/** Returns the details of a user as lines of text. Missing values are left out. */
export function factsOf({ km, last_location_time, not_finish_work_order_count, today_finish_work_order_count }: StaffPosition) {
  return [
    Number(km) ? `距离：${km}KM` : '',
    last_location_time ? `定位时间：${last_location_time.slice(0, 16)}` : '',
    isThere(not_finish_work_order_count) && isThere(today_finish_work_order_count)
      ? `未完成工单：${not_finish_work_order_count} 今日完成工单：${today_finish_work_order_count}`
      : '',
  ].filter(Boolean)
}

export const findStaff = (staff: StaffPosition[], name: string) => name ? staff.filter(({ real_name }) => real_name?.includes(name)) : []
