import { describe, expect, it } from 'vitest'
import type { Condition } from '@/components/filterPanel/types'
import type { CardLine } from '@/types/card'
import { hideWages, makeCondition, toTabCountCondition } from './listCondition'
import { getTabText, withCounts } from './tabs'
import type { Counts } from './tabs'

const page = { pageNo: 2, pageSize: 5 }

describe('parameters of a list request', () => {
  it.each<[string, Condition, Condition]>([
    ['excludes deleted records by default', {}, { pageNo: 2, pageSize: 5, del: 2 }],
    ['omits values that mean "all" or "none"', { belonging: 0, name: '', followed: false, code: null, price: Number.NaN }, { pageNo: 2, pageSize: 5, del: 2 }],
    ['keeps empty arrays and objects', { tag_ids: [], search_value: {} }, { pageNo: 2, pageSize: 5, del: 2, tag_ids: [], search_value: {} }],
    ['lets the filter override the page size', { pageSize: 20 }, { pageNo: 2, pageSize: 20, del: 2 }],
  ])('%s', (_, filter, expected) => {
    expect(makeCondition(page, undefined, filter)).toEqual(expected)
  })

  it('lets the filter override other parameters, and removes the status and the page to count the rows of all tabs', () => {
    const condition = makeCondition(page, { keyword: '模具', sortField: 'name', status: 9 }, { type: 3, status: 1 })
    expect(condition).toEqual({ pageNo: 2, pageSize: 5, del: 2, keyword: '模具', status: 1, sortField: 'name', type: 3 })
    expect(toTabCountCondition(condition)).toEqual({ del: 2, keyword: '模具', sortField: 'name', type: 3 })
  })
})

it('adds the counts to the titles of the tabs', () => {
  const tabs = [
    { key: 'ALL', title: '全部', count: ({ wait, done }: Counts) => wait + done },
    { key: 'WAIT', title: '待审核', count: 'wait' },
    { key: 'DONE', title: '已审核', count: 'done' },
    { key: 'LOG', title: '日志' },
  ]
  const texts = (counts?: Counts) => withCounts(tabs, counts).map(getTabText).join(' ')
  expect(texts({ wait: 0, done: 10000 })).toBe('全部(9999+) 待审核(0) 已审核(9999+) 日志')
  expect(texts()).toBe('全部 待审核 已审核 日志')
})

it.each([
  ['shows them if no permissions are passed', undefined, '工资 工资 工资单价 工资总额'],
  ['shows them if the user has the permission', { produce: { viewCraftWages: { data_permission: 1 } } }, '工资 工资 工资单价 工资总额'],
  ['hides only the first line with each label if the user lacks the permission', { produce: {} }, '工资 工资总额'],
])('wages: %s', (_, role, labels) => {
  const lines = ['工资', '工资', '工资单价', '工资总额'].map((label): CardLine => ({ label, value: 1, type: 'txt' }))
  expect(hideWages(lines, role).map(({ label }) => label).join(' ')).toBe(labels)
})
