import { getAllUser } from '@/api/dropdown'
import * as users from '@/api/userSelector'
import type { InitialState, RowSource } from '@/components/selector/selectorTypes'
import { isDisabled } from '@/utils/records'
import { Enums } from '@/enums'
import type { UserRecord } from '@/types/user'

export interface UserSource extends RowSource<UserRecord> {
  /** For operations that don't distinguish disabled users: `contains_disabled` isn't sent. */
  omitsContainsDisabled?: boolean
}

const removeDisabled = (data: UserRecord[]) => data.filter(user => !isDisabled(user))
const createUnpagedSource = (find: UserSource['find']): UserSource => ({ find, kind: 'unpaged', rowsOf: removeDisabled })

/** Users who can be assigned to a production step. `byStation` is 1 for those whose post fits the step, 2 for all. */
function createDispatchSource(find: UserSource['find'], byStation: number): UserSource {
  return { find, kind: 'paged', omitsContainsDisabled: true, extra: ({ pubCraftId }) => ({ pub_craft_id: pubCraftId, is_by_station: byStation }) }
}

const getCraftParams = ({ pubCraftId }: InitialState) => ({ produce_bill_craft_id: pubCraftId })

const sources: Record<string, UserSource> = {
  workOrder: { find: users.getWorkOrderHandlerList, kind: 'singlePage' },
  report_workOrder: { find: users.reportWork, kind: 'singlePage', omitsContainsDisabled: true, extra: getCraftParams },
  report_workOrder_group: {
    find: users.reportWorkForGroup,
    kind: 'paged',
    omitsContainsDisabled: true,
    extra: initialState => ({ ...getCraftParams(initialState), is_over_limit_hidden: Enums.BOOL.NO.v }),
  },
  report_workOrders: { find: users.reportWork, kind: 'singlePage', omitsContainsDisabled: true },
  sign_for: createUnpagedSource(users.signForSelector),
  detection: createUnpagedSource(users.detectionSelector),
  ship: createUnpagedSource(users.shipSelector),
  deviceRespUser: createUnpagedSource(users.deviceRespUser),
  onsiteInspection: {
    find: users.userFind,
    kind: 'paged',
    extra: ({ departmentId = '' }) => ({ department_id: departmentId, is_enable: Enums.BOOL.YES.v }),
    rowsOf: (data: UserRecord[]) => data.map(user => ({ ...user, team_names: (user.team ?? []).map(({ name }) => name).join(',') })),
  },
}

const allUsers = createUnpagedSource(getAllUser)

/** Returns where to load the users from, depending on the opener's `selectRange`. */
export function getUserSource({ selectRange, dispatchType }: InitialState, byStation: number): UserSource {
  if (selectRange === 'dispatch_workOrder')
    return createDispatchSource(dispatchType === 'qualityInspection' ? users.qualityDispatchUserSelector : users.reportWorkPermission, byStation)
  return sources[selectRange] ?? allUsers
}
