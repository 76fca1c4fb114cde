import { expect, it } from 'vitest'
import { checkAssignment, toAssignmentRequest } from './assignment'
import type { Assignment } from './assignment'

const userAssignment: Assignment = { belong_team_id: 2, isToTeam: false, handler_ids: [1, 7], dispatch_team_id: 3 }
const teamAssignment: Assignment = { ...userAssignment, isToTeam: true }

it.each<[string, Assignment, string | undefined]>([
  ['accepts users', userAssignment, undefined],
  ['requires users', { ...userAssignment, handler_ids: [] }, '请选择处理人'],
  ['accepts a team', teamAssignment, undefined],
  ['requires a team', { ...teamAssignment, dispatch_team_id: '' }, '请选择团队'],
  ['requires a reason to reassign an order', { ...teamAssignment, transfer_reason: ' \n' }, '请填写转派原因'],
  ['accepts an order that belongs to no team', { ...userAssignment, belong_team_id: '', transfer_reason: '休假' }, undefined],
])('%s', (_, assignment, msg) => {
  expect(checkAssignment(assignment)?.msg).toBe(msg)
})

it('submits either users or a team, and the reason if there is one', () => {
  expect(toAssignmentRequest(userAssignment)).toEqual({ belong_team_id: 2, handler_ids: [1, 7], dispatch_team_id: '' })
  expect(toAssignmentRequest({ ...teamAssignment, transfer_reason: '休假' }))
    .toEqual({ belong_team_id: 2, handler_ids: '', dispatch_team_id: 3, transfer_reason: '休假' })
})
