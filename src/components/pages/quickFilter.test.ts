import { expect, it } from 'vitest'
import { readQuickFilter } from './quickFilter'

const options = [
  { value: -1, text: '合同状态' },
  { value: 0, text: '全部', titleText: '合同状态' },
  { value: 1, text: '待审', countText: '待审(7)' },
  { value: 2, text: '退回' },
]

it.each([
  ['no selection', -1, '合同状态'],
  ['"all"', 0, '合同状态'],
  ['an option with a count', 1, '待审(7)'],
  ['an option without a count', 2, '退回'],
  ['an option that no longer exists', 9, ''],
])('returns the text of the button for %s, and the options without the title', (_, value, label) => {
  expect(readQuickFilter(options, value)).toEqual({ label, title: '合同状态', options: options.slice(1) })
})
