import type { Problem } from '@/utils/validate'

type Id = number | string

/** To whom an order is handed: to people, or to a whole team. */
export interface HandOver {
  belong_team_id?: Id | null
  isToTeam: boolean
  handler_ids?: Id[] | null
  dispatch_team_id?: Id | null
  /** Of an order that somebody has already; an order that nobody has needs none. */
  transfer_reason?: string
}

/** What is still missing. */
export function handOverProblem({ isToTeam, handler_ids, dispatch_team_id, transfer_reason }: HandOver): Problem | undefined {
  if (!isToTeam && !handler_ids?.length)
    return { name: 'handler_ids', msg: '请选择处理人' }
  if (isToTeam && !dispatch_team_id)
    return { name: 'dispatch_team_id', msg: '请选择团队' }
  if (transfer_reason !== undefined && !transfer_reason.trim())
    return { name: 'transfer_reason', msg: '请填写转派原因' }
}

/** As it is sent: whatever does not apply is an empty text. */
export function handOverRecord({ belong_team_id, isToTeam, handler_ids, dispatch_team_id, transfer_reason }: HandOver) {
  return {
    belong_team_id: belong_team_id || '',
    handler_ids: isToTeam ? '' : handler_ids,
    dispatch_team_id: isToTeam ? dispatch_team_id : '',
    ...transfer_reason !== undefined && { transfer_reason },
  }
}
