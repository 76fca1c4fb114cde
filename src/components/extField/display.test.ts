import { expect, it } from 'vitest'
import type { FieldDefinition, FieldType, FieldValue } from '@/types/common'
import { getDetailCells, getScanCells, hasFiles } from './display'

function field(id: number, type: FieldType, data?: object): FieldDefinition {
  return { id, name: `e___${id}`, label: `字段${id}`, type, module: 'device', must_fill: 2, data: JSON.stringify(data) }
}

function attribute(id: number, has_fields: string, me_type: FieldType) {
  return field(id, 'association_attr', { top_fields: 1, has_fields, me_type })
}

it('marks the abnormal value, regardless of the order of the values', () => {
  const fields = [field(1, 'text_ipt'), field(2, 'num_ipt'), field(3, 'text_ipt')]
  const fieldValueList = [
    { field_name: 'e___3', the_value: 'x', is_exception: 1 as const },
    { field_name: 'e___2', the_value: '5', is_exception: 2 as const },
  ]
  expect(getDetailCells(fields, { fieldValueList }).map(({ isAbnormal }) => isAbnormal)).toEqual([false, false, true])
})

it('shows association attributes even if the field that links their record isn\'t shown', () => {
  const linked: FieldValue = {
    field_name: 'e___1',
    the_value: '恒远',
    association_data: {
      code: '00123',
      owner: { name: '林晓雯' },
      fieldValueList: [{ field: field(9, 'file'), field_name: 'e___9', the_value: '[{"url":"/a.pdf"}]' }],
    },
  }
  const rows = [
    attribute(2, 'code', 'text_ipt'),
    attribute(3, 'owner.name', 'num_ipt'),
    attribute(4, 'e___9', 'file'),
    attribute(5, 'pictures', 'banner'),
    field(6, 'express_number'),
  ]
    .map((field): FieldValue => ({ field, field_name: field.name, the_value: field.id === 6 ? 'SF1' : '' }))
  const cells = getScanCells(rows, [linked])
  expect(cells.map(({ field, value }) => [field.type, value || '无'])).toEqual([
    ['text_ipt', '00123'],
    ['text_ipt', '林晓雯'],
    ['file', '[{"url":"/a.pdf"}]'],
    ['banner', '无'],
    ['express_number', 'SF1'],
  ])
  expect(cells.map(hasFiles)).toEqual([false, false, true, false, false])
})
