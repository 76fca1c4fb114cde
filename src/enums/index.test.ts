import { describe, expect, expectTypeOf, it } from 'vitest'
import type { Code } from '.'
import { Enums, getField, getItem, getName } from '.'

describe('getName', () => {
  it.each([
    ['the name of the first member if two have the same code', 'NEW_ORDER_PROSGRESS_STATUS', 80, '问题已解决'],
    ['nothing for a string if the codes are numbers', 'BOOL', '1', undefined],
    ['the name of a string code', 'FIELD_TYPE', 'date', '日期'],
    ['the name of a string code in a group with numbers', 'WARE_HOUSE_AUDIT_STATUS', '无', '无'],
    ['the name of the member with this code, even if the path ends with another member', 'SCENE_TYPE.SCENE', 2, '电话'],
    ['nothing for an unknown code', 'BOOL', 3, undefined],
    ['nothing for an unknown group', 'NO_SUCH_GROUP', 1, undefined],
    ['nothing for a key that is not a group', 'EMPTY_TEXT', '无', undefined],
    ['nothing if the key of the name is `NAME`', 'DEVICE_ORDER_STATUS', 1, undefined],
  ])('returns %s', (_, group, value, name) => {
    expect(getName(group, value)).toBe(name)
  })

  it('getItem accepts a group instead of its key, and getField returns any property', () => {
    expect(getItem(Enums.LIST_FILTER_TYPE, 'time_picker')).toBe(Enums.LIST_FILTER_TYPE.TIME_PICKER)
    expect(getField(Enums.RESEARCH_TYPE, 6, 'TEXT')).toBe('净推荐值')
  })
})

it('derives the type of codes from their group', () => {
  expectTypeOf<Code<'BOOL'>>().toEqualTypeOf<1 | 2>()
  expectTypeOf<Code<'DATA_TYPE'>>().toEqualTypeOf<'1' | '2'>()
})

it('has a different ID for each WeCom suite', () => {
  const ids = Object.values(Enums.WORK_SUITE_ID).map(({ id }) => id)
  expect(new Set(ids).size).toBe(5)
  expect(ids).not.toContain(undefined)
})
