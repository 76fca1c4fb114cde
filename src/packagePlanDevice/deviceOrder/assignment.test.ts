import { expect, it } from 'vitest'
import { checkAssignment, toAssignmentRequest } from './assignment'
import type { Assignment } from './assignment'

const toPeople: Assignment = { belong_team_id: 2, isToTeam: false, handler_ids: [1, 7], dispatch_team_id: 3 }
const toTeam: Assignment = { ...toPeople, isToTeam: true }

it.each<[Assignment, string | undefined]>([
  [toPeople, undefined],
  [{ ...toPeople, handler_ids: [] }, '请选择处理人'],
  [toTeam, undefined],
  [{ ...toTeam, dispatch_team_id: '' }, '请选择团队'],
  [{ ...toTeam, transfer_reason: ' \n' }, '请填写转派原因'],
  [{ ...toPeople, belong_team_id: '', transfer_reason: '休假' }, undefined],
])('validates %o: %s', (assignment, msg) => {
  expect(checkAssignment(assignment)?.msg).toBe(msg)
})

it('submits either users or a team, and the reason if there is one', () => {
  expect(toAssignmentRequest(toPeople)).toEqual({ belong_team_id: 2, handler_ids: [1, 7], dispatch_team_id: '' })
  expect(toAssignmentRequest({ ...toTeam, transfer_reason: '休假' })).toEqual({ belong_team_id: 2, handler_ids: '', dispatch_team_id: 3, transfer_reason: '休假' })
})
