import { expect, it } from 'vitest'
import { splitByPhone, toParcelEvents } from './parcelEvents'

it.each([
  ['13812345678', '[13812345678]'],
  ['电话0512-68881234，请接听', '电话[0512-68881234]，请接听'],
  ['13812345678 15912345678', '[13812345678] [15912345678]'],
  ['1381234567815912345678', '[13812345678][15912345678]'],
  ['4001118888或400-111-8888', '[4001118888]或[400-111-8888]'],
  ['138123456789', '[13812345678]9'],
  ['12812345678', '12812345678'],
])('finds the phone numbers in %s', (text, expected) => {
  const parts = splitByPhone(text)
  expect(parts.map(({ type, val }) => type === 'phone' ? `[${val}]` : val).join('')).toBe(expected)
  expect(parts.every(({ val }) => val)).toBe(true)
})

it('returns the latest event first', () => {
  expect(toParcelEvents([{ time: '1', desc: '揽收' }, { time: '2', desc: '签收' }]).map(({ time }) => time)).toEqual(['2', '1'])
})
