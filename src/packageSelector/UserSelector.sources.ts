import { getAllUser } from '@/api/dropdown'
import * as users from '@/api/userSelector'
import type { InitialState, RowSource } from '@/components/selector/selectorTypes'
import { isDisabled } from '@/utils/records'
import { Enums } from '@/enums'
import type { UserRecord } from '@/types/user'

export interface UserSource extends RowSource<UserRecord> {
  /** Doesn't send `contains_disabled`, for operations without this parameter. */
  omitsContainsDisabled?: boolean
}

const removeDisabled = (data: UserRecord[]) => data.filter(user => !isDisabled(user))
const createEnabledUserSource = (find: UserSource['find']): UserSource => ({ find, kind: 'unpaged', rowsOf: removeDisabled })

/**
 * Returns the source of the users who can be assigned to a production step. `jobFilter` is 1 for users whose job fits
 * the step, 2 for all users.
 */
function createDispatchSource(find: UserSource['find'], jobFilter: number): UserSource {
  return {
    find,
    kind: 'paged',
    omitsContainsDisabled: true,
    extra: ({ pubCraftId }) => ({ pub_craft_id: pubCraftId, is_by_station: jobFilter }),
  }
}

const getCraftParams = ({ pubCraftId }: InitialState) => ({ produce_bill_craft_id: pubCraftId })

const sources: Record<string, UserSource> = {
  workOrder: { find: users.getWorkOrderHandlerList, kind: 'unpaged' },
  report_workOrder: { find: users.reportWork, kind: 'unpaged', omitsContainsDisabled: true, extra: getCraftParams },
  report_workOrder_group: {
    find: users.reportWorkForGroup,
    kind: 'paged',
    omitsContainsDisabled: true,
    extra: initialState => ({ ...getCraftParams(initialState), is_over_limit_hidden: Enums.BOOL.NO.v }),
  },
  report_workOrders: { find: users.reportWork, kind: 'unpaged', omitsContainsDisabled: true },
  sign_for: createEnabledUserSource(users.signForSelector),
  detection: createEnabledUserSource(users.detectionSelector),
  ship: createEnabledUserSource(users.shipSelector),
  deviceRespUser: createEnabledUserSource(users.deviceRespUser),
  onsiteInspection: {
    find: users.userFind,
    kind: 'paged',
    extra: ({ departmentId = '' }) => ({ department_id: departmentId, is_enable: Enums.BOOL.YES.v }),
    rowsOf: (data: UserRecord[]) => data.map(user => ({ ...user, team_names: (user.team ?? []).map(({ name }) => name).join(',') })),
  },
}

const defaultSource = createEnabledUserSource(getAllUser)

/** Returns where to load the users from, depending on the opener's `selectRange`. */
export function getUserSource({ selectRange, dispatchType }: InitialState, jobFilter: number): UserSource {
  if (selectRange === 'dispatch_workOrder') {
    return createDispatchSource(
      dispatchType === 'qualityInspection' ? users.qualityDispatchUserSelector : users.reportWorkPermission,
      jobFilter,
    )
  }
  return sources[selectRange] ?? defaultSource
}
