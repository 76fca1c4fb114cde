import { expect, it } from 'vitest'
import { logSteps, viewStep } from './steps'
import type { Step } from './steps'

it.each<[string, Partial<Step>, ReturnType<typeof viewStep>]>([
  ['its text', { desc: '已完成' }, { parts: ['已完成'] }],
  ['the content behind an empty text', { desc: '', content: '已完成' }, { parts: ['已完成'] }],
  ['the content without a text', { content: '已完成' }, { parts: ['已完成'] }],
  ['nothing for an empty text', { desc: '' }, { parts: [''] }],
  ['that there is nothing', { desc: [] }, { parts: ['无'] }],
  ['that nothing was said', {}, { parts: ['无'] }],
  ['a signature as a picture', { desc: 'a.png', busi_type: 4511 }, { image: 'a.png', parts: [] }],
  ['a text of its own kind as a text', { desc: 'a.png', busi_type: 1 }, { parts: ['a.png'] }],
])('shows %s', (_, step, shown) => {
  expect(viewStep({ time: '', operation: '', ...step })).toEqual(shown)
})

it('makes steps of a log', () => {
  const entry = { created_at: '2024-03-01', operation_name: '派单' }
  expect(logSteps([{ ...entry, operation: '改派', content: '给$userName=王工$' }, entry])).toMatchObject([
    { time: '2024-03-01', operation: '派单 改派', desc: ['给', { userName: { real_name: '王工' } }, ''] },
    { operation: '派单', desc: [], operator: {} },
  ])
})
