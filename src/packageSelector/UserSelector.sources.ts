import { getAllUser } from '@/api/dropdown'
import * as users from '@/api/userSelector'
import type { Source, Start } from '@/components/selector/selectorTypes'
import { isDisabled } from '@/utils/records'
import { Enums } from '@/enums'
import type { UserRecord } from '@/types/user'

interface UserSource extends Source<UserRecord> {
  /** For operations that don't distinguish disabled users: `contains_disabled` isn't sent. */
  isPlain?: boolean
}

const enabled = (data: UserRecord[]) => data.filter(user => !isDisabled(user))
const whole = (find: UserSource['find']): UserSource => ({ find, kind: 'whole', rowsOf: enabled })

/** Users who can be assigned to a production step. `byStation` is 1 for those whose post fits the step, 2 for all. */
function dispatch(find: UserSource['find'], byStation: number): UserSource {
  return { find, kind: 'paged', isPlain: true, extra: ({ pubCraftId }) => ({ pub_craft_id: pubCraftId, is_by_station: byStation }) }
}

const ofCraft = ({ pubCraftId }: Start) => ({ produce_bill_craft_id: pubCraftId })

const sources: Record<string, UserSource> = {
  workOrder: { find: users.getWorkOrderHandlerList, kind: 'oneShot' },
  report_workOrder: { find: users.reportWork, kind: 'oneShot', isPlain: true, extra: ofCraft },
  report_workOrder_group: {
    find: users.reportWorkForGroup,
    kind: 'paged',
    isPlain: true,
    extra: start => ({ ...ofCraft(start), is_over_limit_hidden: Enums.BOOL.NO.v }),
  },
  report_workOrders: { find: users.reportWork, kind: 'oneShot', isPlain: true },
  sign_for: whole(users.signForSelector),
  detection: whole(users.detectionSelector),
  ship: whole(users.shipSelector),
  deviceRespUser: whole(users.deviceRespUser),
  onsiteInspection: {
    find: users.userFind,
    kind: 'paged',
    extra: ({ departmentId = '' }) => ({ department_id: departmentId, is_enable: Enums.BOOL.YES.v }),
    rowsOf: (data: UserRecord[]) => data.map(user => ({ ...user, team_names: (user.team ?? []).map(({ name }) => name).join(',') })),
  },
}

const everybody = whole(getAllUser)

/** Returns where to load the users from, depending on the opener's `selectRange`. */
export function sourceOf({ selectRange, dispatchType }: Start, byStation: number): UserSource {
  if (selectRange === 'dispatch_workOrder')
    return dispatch(dispatchType === 'qualityInspection' ? users.qualityDispatchUserSelector : users.reportWorkPermission, byStation)
  return sources[selectRange] ?? everybody
}
