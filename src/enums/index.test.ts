import { describe, expect, expectTypeOf, it } from 'vitest'
import type { Code } from '.'
import { Enums, getField, getItem, getName } from '.'

describe('look-ups by code', () => {
  it.each([
    ['the first of two members with one code', 'NEW_ORDER_PROSGRESS_STATUS', 80, '问题已解决'],
    ['a code only in its own type', 'BOOL', '1', undefined],
    ['a text code', 'FIELD_TYPE', 'date', '日期'],
    ['the text code among numbers', 'WARE_HOUSE_AUDIT_STATUS', '无', '无'],
    ['the whole group behind a member path', 'SCENE_TYPE.SCENE', 2, '电话'],
    ['nothing under an unknown code', 'BOOL', 3, undefined],
    ['nothing in an unknown group', 'NO_SUCH_GROUP', 1, undefined],
    ['nothing in a group without members', 'EMPTY_TEXT', '无', undefined],
    ['nothing under `name` where the text is `NAME`', 'DEVICE_ORDER_STATUS', 1, undefined],
  ])('finds %s', (_, group, value, name) => {
    expect(getName(group, value)).toBe(name)
  })

  it('accepts the group itself and reads any key', () => {
    expect(getItem(Enums.LIST_FILTER_TYPE, 'time_picker')).toBe(Enums.LIST_FILTER_TYPE.TIME_PICKER)
    expect(getField(Enums.RESEARCH_TYPE, 6, 'TEXT')).toBe('净推荐值')
  })
})

it('types the codes of a group', () => {
  expectTypeOf<Code<'BOOL'>>().toEqualTypeOf<1 | 2>()
  expectTypeOf<Code<'DATA_TYPE'>>().toEqualTypeOf<'1' | '2'>()
})

it('names the suites of this build', () => {
  const ids = Object.values(Enums.WORK_SUITE_ID).map(({ id }) => id)
  expect(new Set(ids).size).toBe(5)
  expect(ids).not.toContain(undefined)
})
