import { describe, expect, it } from 'vitest'
import type { Condition } from '@/components/filterPanel/types'
import type { CardLine } from '@/types/card'
import { hideWages, makeCondition, tabCondition } from './listCondition'

const page = { pageNo: 2, pageSize: 5 }

describe('the question of a list', () => {
  it.each<[string, Condition, Condition]>([
    ['without conditions', {}, { pageNo: 2, pageSize: 5, del: 2 }],
    ['leaves out what stands for all or none', { belonging: 0, name: '', followed: false, code: null, price: Number.NaN }, { pageNo: 2, pageSize: 5, del: 2 }],
    ['keeps an empty list', { tag_ids: [] }, { pageNo: 2, pageSize: 5, del: 2, tag_ids: [] }],
    ['lets the filter win over the fixed keys', { pageSize: 20 }, { pageNo: 2, pageSize: 20, del: 2 }],
  ])('%s', (_, filter, expected) => {
    expect(makeCondition({ page, keyword: '', searchData: () => filter })).toEqual(expected)
  })

  it('takes the filter as the page leaves it, over the page\'s own keys', () => {
    let filter: Condition = {}
    const hook = (condition: Condition) => {
      filter = { type: 3, status: 1 }
      return { ...condition, status: 9, sortField: 'name' }
    }
    const condition = makeCondition({ page, keyword: '模具', hook, searchData: () => filter })
    expect(condition).toEqual({ pageNo: 2, pageSize: 5, del: 2, keyword: '模具', status: 1, sortField: 'name', type: 3 })
    expect(tabCondition(condition)).toEqual({ del: 2, keyword: '模具', sortField: 'name', type: 3 })
  })
})

it.each([
  ['nobody asked about rights', undefined, '工资 工资 工资单价 工资总额'],
  ['the right is granted', { produce: { viewCraftWages: { data_permission: 1 } } }, '工资 工资 工资单价 工资总额'],
  ['the right is missing', { produce: {} }, '工资 工资总额'],
])('shows wages when %s', (_, role, labels) => {
  const lines = ['工资', '工资', '工资单价', '工资总额'].map((label): CardLine => ({ label, value: 1, type: 'txt' }))
  expect(hideWages(lines, role).map(({ label }) => label).join(' ')).toBe(labels)
})
