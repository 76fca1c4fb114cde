import { getAllUser } from '@/api/dropdown'
import * as users from '@/api/userSelector'
import type { InitialState, RowSource } from '@/components/selector/selectorTypes'
import type { UserRecord } from '@/types/user'

interface HandlerSource extends RowSource<UserRecord> {
  /** For operations that don't distinguish disabled users: `contains_disabled` isn't sent. */
  isPlain?: boolean
  /** Shows the number of selected users on the button. */
  isCounted?: boolean
}

const getCraftParams = ({ pub_craft_id, pubCraftId }: InitialState) => ({ pub_craft_id: pub_craft_id ?? pubCraftId })

const sources: Record<string, HandlerSource> = {
  helper: { find: users.helperSelector, kind: 'whole', extra: ({ selected }) => ({ handler_ids: selected }) },
  all: { find: getAllUser, kind: 'whole' },
  report: { find: users.userFind, kind: 'paged' },
  quality: { find: users.userFind, kind: 'paged' },
  report2: { find: users.getReportableUserList, kind: 'paged', isPlain: true, isCounted: true, extra: getCraftParams },
  quality2: { find: users.getQualityAbleUserList, kind: 'paged', isPlain: true, isCounted: true, extra: getCraftParams },
  detection: { find: users.sendRepairDetectionUser, kind: 'oneShot', isPlain: true, isCounted: true },
  repairman: { find: users.sendRepairRepairman, kind: 'oneShot', isPlain: true, isCounted: true },
  node: {
    find: users.nodeHandlerSelector,
    kind: 'kept',
    isPlain: true,
    isCounted: true,
    extra: ({ newWorkOrderId, nodeId }) => ({ new_work_order_id: newWorkOrderId || undefined, node_id: nodeId || undefined }),
  },
  personnelTrajectory: { find: users.getEnterpriseUserSelector, kind: 'paged', isPlain: true, isCounted: true },
  deviceOrder: { find: users.getDeviceOrderHandlerList, kind: 'paged', isPlain: true },
  deviceOrderLogin: { find: users.getDeviceOrderRespUser, kind: 'whole', isPlain: true },
}

const defaultSource: HandlerSource = {
  find: users.getWorkOrderHandlerList,
  kind: 'whole',
  rowsOf: (data: UserRecord[], { needFilterHanders = [] }) =>
    data.filter(({ id }) => !needFilterHanders.some(({ user_id }: { user_id: unknown }) => String(user_id) === String(id))),
}

/** Returns where to load the users from, depending on the opener's `selectRange`. */
export const getUserSource = ({ selectRange }: InitialState) => sources[selectRange] ?? defaultSource
