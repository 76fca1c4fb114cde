import { colors } from '@/theme'
import { createCallout } from '@/components/place/callout'
import { getAvatarUrl } from '@/components/people/avatar'
import { getDisplayName } from '@/components/workChat/names'
import { siteInfo } from '@/siteInfo'
import type { MapLine, MapMarker } from '@/types/place'
import type { StaffPosition } from '@/types/track'
import { parsePosition } from '@/utils/mapPoints'

/** Work order for which the user selects a staff member. Empty if the page only shows the positions. */
export interface Assignment {
  /** Position of the customer: "longitude,latitude". */
  location?: string
  customerName?: string
  /** Whether the user can select a staff member. */
  isEdit?: boolean
}

const iconSize = { width: 40, height: 40 }

/**
 * Returns the map elements for all users whose position is known. If a work order is being assigned and the customer's
 * position is known, also returns a marker for the customer and a line from each user to the customer.
 */
export function toMapElements(staff: StaffPosition[], { location, customerName = '', isEdit }: Assignment) {
  const usersWithPosition = staff.flatMap((member) => {
    const point = parsePosition(member.location)
    return point ? { member, point } : []
  })
  const customer = isEdit ? parsePosition(location) : undefined
  const markers = usersWithPosition.map(({ member, point }): MapMarker => {
    const { id, avatar, not_finish_feedback_count, not_finish_work_order_count } = member
    const openCount = Number(not_finish_feedback_count ?? 0) + Number(not_finish_work_order_count ?? 0)
    return {
      id,
      ...point,
      ...iconSize,
      iconPath: getAvatarUrl(avatar),
      callout: createCallout(`${getDisplayName(member)}(${openCount}个服务工单)`),
    }
  })
  const lines = customer ? usersWithPosition.map(({ point }): MapLine => ({ points: [point, customer], color: colors.main, width: 3 })) : []
  return {
    lines,
    markers: customer
      ? [
          ...markers,
          {
            id: 0,
            ...customer,
            ...iconSize,
            iconPath: `${siteInfo.wechatImgRoot}/map_location.png`,
            callout: createCallout(customerName, { color: '#ffffff', bgColor: '#ffa318' }),
          },
        ]
      : markers,
  }
}

const hasValue = (value: unknown) => value !== undefined && value !== null

/** Returns the details of a user as lines of text. Missing values are left out. */
export function getDetails({ km, last_location_time, not_finish_work_order_count, today_finish_work_order_count }: StaffPosition) {
  return [
    Number(km) ? `距离：${km}KM` : '',
    last_location_time ? `定位时间：${last_location_time.slice(0, 16)}` : '',
    hasValue(not_finish_work_order_count) && hasValue(today_finish_work_order_count)
      ? `未完成工单：${not_finish_work_order_count} 今日完成工单：${today_finish_work_order_count}`
      : '',
  ].filter(Boolean)
}

export const findStaff = (staff: StaffPosition[], name: string) => name ? staff.filter(({ real_name }) => real_name?.includes(name)) : []
