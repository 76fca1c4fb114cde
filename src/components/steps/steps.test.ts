import { expect, it } from 'vitest'
import { getStepContent, toSteps } from './steps'
import type { Step } from './steps'

it.each<[string, Partial<Step>, ReturnType<typeof getStepContent>]>([
  ['the description', { desc: '已完成' }, { parts: ['已完成'] }],
  ['the content if the description is empty', { desc: '', content: '已完成' }, { parts: ['已完成'] }],
  ['the content if there is no description', { content: '已完成' }, { parts: ['已完成'] }],
  ['nothing if the description is empty and there is no content', { desc: '' }, { parts: [''] }],
  ['"无" for a description without parts', { desc: [] }, { parts: ['无'] }],
  ['"无" if there is no description and no content', {}, { parts: ['无'] }],
  ['a signature as an image', { desc: 'a.png', busi_type: 4511 }, { image: 'a.png', parts: [] }],
  ['a file name as text if the entry is not a signature', { desc: 'a.png', busi_type: 1 }, { parts: ['a.png'] }],
])('shows %s', (_, step, expected) => {
  expect(getStepContent({ time: '', operation: '', ...step })).toEqual(expected)
})

it('converts a log to steps', () => {
  const entry = { created_at: '2024-03-01', operation_name: '派单' }
  expect(toSteps([{ ...entry, operation: '改派', content: '给$userName=王工$' }, entry])).toMatchObject([
    { time: '2024-03-01', operation: '派单 改派', desc: ['给', { userName: { real_name: '王工' } }, ''] },
    { operation: '派单', desc: [], operator: {} },
  ])
})
