import { getAllUser } from '@/api/dropdown'
import * as users from '@/api/userSelector'
import type { InitialState } from '@/components/selector/selectorTypes'
import type { UserRecord } from '@/types/user'
import type { UserSource } from './UserSelector.sources'

interface DynamicUserSource extends UserSource {
  /** Shows the number of selected users on the button. */
  showsCount?: boolean
}

const getCraftParams = ({ pub_craft_id, pubCraftId }: InitialState) => ({ pub_craft_id: pub_craft_id ?? pubCraftId })

const sources: Record<string, DynamicUserSource> = {
  helper: { find: users.helperSelector, kind: 'unpaged', extra: ({ selected }) => ({ handler_ids: selected }) },
  all: { find: getAllUser, kind: 'unpaged' },
  report: { find: users.userFind, kind: 'paged' },
  quality: { find: users.userFind, kind: 'paged' },
  report2: { find: users.getReportableUserList, kind: 'paged', omitsContainsDisabled: true, showsCount: true, extra: getCraftParams },
  quality2: { find: users.getQualityAbleUserList, kind: 'paged', omitsContainsDisabled: true, showsCount: true, extra: getCraftParams },
  detection: { find: users.sendRepairDetectionUser, kind: 'unpaged', omitsContainsDisabled: true, showsCount: true },
  repairman: { find: users.sendRepairRepairman, kind: 'unpaged', omitsContainsDisabled: true, showsCount: true },
  node: {
    find: users.nodeHandlerSelector,
    kind: 'unpaged',
    omitsContainsDisabled: true,
    showsCount: true,
    extra: ({ newWorkOrderId, nodeId }) => ({ new_work_order_id: newWorkOrderId || undefined, node_id: nodeId || undefined }),
  },
  personnelTrajectory: { find: users.getEnterpriseUserSelector, kind: 'paged', omitsContainsDisabled: true, showsCount: true },
  deviceOrder: { find: users.getDeviceOrderHandlerList, kind: 'paged', omitsContainsDisabled: true },
  deviceOrderLogin: { find: users.getDeviceOrderRespUser, kind: 'unpaged', omitsContainsDisabled: true },
}

const defaultSource: DynamicUserSource = {
  find: users.getWorkOrderHandlerList,
  kind: 'unpaged',
  rowsOf: (data: UserRecord[], { needFilterHanders = [] }) =>
    data.filter(({ id }) => !needFilterHanders.some(({ user_id }: { user_id: unknown }) => String(user_id) === String(id))),
}

/** Returns where to load the users from, depending on the opener's `selectRange`. */
export const getUserSource = ({ selectRange }: InitialState) => sources[selectRange] ?? defaultSource
