import type { Problem } from '@/utils/validate'

type Id = number | string

/** Users or team that an order is assigned to. */
export interface Assignment {
  /** Team that the order belongs to. */
  belong_team_id?: Id | null
  isToTeam: boolean
  handler_ids?: Id[] | null
  /** Team that the order is assigned to, if `isToTeam` is true. */
  dispatch_team_id?: Id | null
  /** Required when an order is reassigned. Undefined when it is assigned for the first time. */
  transfer_reason?: string
}

export function checkAssignment({ isToTeam, handler_ids, dispatch_team_id, transfer_reason }: Assignment): Problem | undefined {
  if (!isToTeam && !handler_ids?.length)
    return { name: 'handler_ids', msg: '请选择处理人' }
  if (isToTeam && !dispatch_team_id)
    return { name: 'dispatch_team_id', msg: '请选择团队' }
  if (transfer_reason !== undefined && !transfer_reason.trim())
    return { name: 'transfer_reason', msg: '请填写转派原因' }
}

/** Returns the request parameters. Either `handler_ids` or `dispatch_team_id` is an empty string. */
export function toAssignmentRequest({ belong_team_id, isToTeam, handler_ids, dispatch_team_id, transfer_reason }: Assignment) {
  return {
    belong_team_id: belong_team_id || '',
    handler_ids: isToTeam ? '' : handler_ids,
    dispatch_team_id: isToTeam ? dispatch_team_id : '',
    ...transfer_reason !== undefined && { transfer_reason },
  }
}
