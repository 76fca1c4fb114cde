import { expect, it, vi } from 'vitest'
import { getAssociationDataDetail } from '@/api/common'
import type { FieldDefinition } from '@/types/common'
import type { GoodsLine } from './goodsLines'
import { applyFieldValues, toFormRecord, toRequestLine } from './lineForm'

vi.mock('@/api/common', () => ({ getAssociationDataDetail: vi.fn() }))

it('submits a link to a record that the user may not see', async () => {
  vi.mocked(getAssociationDataDetail).mockRejectedValue({ success: false, msg: '没有权限' })
  const field = { name: 'e___5', type: 'association_object', data: '{"module":"device"}' } as FieldDefinition
  const line = await applyFieldValues({} as GoodsLine, { e___5: 29 }, [field], { e___5: 'SB0029' })
  expect([line.e___5, toRequestLine(line).e___5]).toEqual(['SB0029', 29])
})

it('finds the selected options if only their texts are stored', () => {
  const createField = (name: string, type: string) => ({
    name,
    type,
    field_options: ['左', '右', '左,上'].map((the_value, index) => ({ the_key: index + 1, the_value })),
  }) as FieldDefinition
  const line = { e___3: '', goodsFields: { e___1: '左,上', e___2: '左,上,右,下', e___3: '' } } as unknown as GoodsLine
  const fields = [createField('e___1', 'selector'), createField('e___2', 'multi_selector'), createField('e___3', 'selector')]
  expect(toFormRecord(line, fields)).toMatchObject({ e___1: '3', e___2: '3,2,下', e___3: '' })
})

it('keeps the link to a deleted record, and clears an empty one', () => {
  const createLine = (the_value: string) => ({
    e___5: the_value,
    fieldValueList: [{ field_name: 'e___5', the_value, field: { type: 'association_object' } }],
  }) as unknown as GoodsLine
  expect(['SB0029', ''].map(name => toRequestLine(createLine(name)).e___5)).toEqual([undefined, ''])
})
