import { expect, it, vi } from 'vitest'
import type { FieldDefinition, FieldType } from '@/types/common'
import type { ContractItem } from '@/types/crm'
import type { Goods } from '@/types/goods'
import { clearInvalidFormulas, computeFormulaFields, getFormulaResult, invalidFormula } from './formulaFields'
import { createLinesFromQuotation, prepareLines, updateSelection } from './goodsLines'
import type { GoodsLine } from './goodsLines'
import { getFieldCells, getLineRows } from './lineCells'
import { applyPrice, applyPrices, setAmount } from './prices'
import { checkContract, checkQuotation } from './documentChecks'

const fieldFormula = vi.hoisted(() => vi.fn())
vi.mock('@/api/common', () => ({ fieldFormula }))

function line(more: Partial<Record<keyof GoodsLine, unknown>> = {}) {
  return ({
    goods_id: 1,
    unit_price: 100,
    num: 3,
    money: 300,
    discount: 10,
    discount_money: 0,
    after_discount_money: 300,
    ...more,
  }) as GoodsLine
}

function field(name: string, type: FieldType, label = name, data = '') {
  return ({ id: Number(name.slice(4)), name, type, label, data }) as FieldDefinition
}

it.each<[input: string, line: GoodsLine, amounts: Partial<GoodsLine>]>([
  ['a unit price while the quantity is empty', setAmount(setAmount(line(), 'num', ''), 'unit_price', '50'), { unit_price: 50, num: 1, after_discount_money: 300 }],
  ['an empty unit price', setAmount(line(), 'unit_price', ''), { unit_price: '' }],
  ['a quantity while the discount is empty', setAmount(line({ discount: '' }), 'num', '2'), { num: 2, discount: 10, discount_money: 0 }],
  ['a discount rate', setAmount(line({ money: 200 }), 'discount', '8.5'), { discount: 8.5, discount_money: 30, after_discount_money: 170 }],
  ['an empty discount rate', setAmount(line(), 'discount', ''), { discount: 0, discount_money: 300, after_discount_money: 0 }],
  ['a discount amount', setAmount(line(), 'discount_money', '100'), { discount: 6.67, discount_money: 100, after_discount_money: 200 }],
  ['a discount amount for a line without a price', setAmount(line({ money: 0 }), 'discount_money', 0), { discount: 0, discount_money: 0, after_discount_money: 0 }],
  ['a discount rate if the price is unit price × quantity', setAmount(line(), 'discount', 8, true), { discount_money: 60, after_discount_money: 240 }],
  ['a discount amount if the price is unit price × quantity', setAmount(line(), 'discount_money', 100, true), { discount: 6.67, discount_money: 100, after_discount_money: 200.1 }],
  ['a discount amount without a quantity if the price is unit price × quantity', setAmount(line({ num: 0 }), 'discount_money', 0, true), { discount: 10, after_discount_money: 0 }],
  ['a unit price if the price is unit price × quantity', setAmount(line({ discount: 9 }), 'unit_price', 0.07, true), { amountPrice: 0.21, discount_money: 0.021, after_discount_money: 0.189 }],
])('recalculates the line after the user has entered %s', (_, result, amounts) => {
  expect(result).toMatchObject(amounts)
})

it('applies the price of an edited line and keeps the discount rate, or the discount amount if that was edited last', () => {
  const edited = setAmount(line(), 'discount_money', 100)
  expect(applyPrice(edited, { success: true, money: '300' }))
    .toMatchObject({ money: 300, discount_money: 100, after_discount_money: 200, invalid: false })
  expect(applyPrice(edited, { success: true, money: 600 }))
    .toMatchObject({ money: 600, discount: 6.67, discount_money: 199.8, after_discount_money: 400.2 })
  expect(applyPrice(edited, { success: true, money: 500 }, 'discount_money'))
    .toMatchObject({ discount: 8, discount_money: 100, after_discount_money: 400 })
  expect(applyPrice(edited, { success: true, money: 60 }, 'discount_money'))
    .toMatchObject({ discount: 6.67, discount_money: 19.98, after_discount_money: 40.02 })
  expect(applyPrice(setAmount(line({ money: 0 }), 'discount_money', 0), { success: true, money: 300 }, 'discount_money'))
    .toMatchObject({ discount: 10, after_discount_money: 300 })
  expect(applyPrice(edited, { success: false, money: 300 }))
    .toMatchObject({ money: 0, discount: 6.67, discount_money: 100, after_discount_money: 0, invalid: true })
})

it('applies the prices of all lines and keeps their discount amounts, but keeps the rate of lines that had no price or whose discount amount exceeds the new price', () => {
  const discounted = line({ goods_id: 4, money: 0, discount: 8, after_discount_money: 0 })
  const cheaper = line({ goods_id: 5, discount: 8, discount_money: 60, after_discount_money: 240 })
  const free = line({ goods_id: 6, money: 3.70375999, discount_money: 3.7038, after_discount_money: 0 })
  const lines = [line({ discount_money: 0.1 }), line({ goods_id: 2 }), line({ goods_id: 3 }), discounted, cheaper, free]
  const prices = [
    { goods_id: 2, money: { success: false, value: 9 } },
    { goods_id: 1, money: { success: true, value: 0.3 } },
    { goods_id: '4' as unknown as number, money: { success: true, value: 100 } },
    { goods_id: 5, money: { success: true, value: 50 } },
    { goods_id: 6, money: { success: true, value: 3.70375999 } },
  ]
  expect(applyPrices(lines, prices)).toMatchObject([
    { money: 0.3, after_discount_money: 0.2, invalid: false },
    { money: 0, after_discount_money: 0, invalid: true },
    { money: 0, after_discount_money: 0, invalid: true },
    { money: 100, discount_money: 20, after_discount_money: 80, invalid: false },
    { money: 50, discount_money: 10, after_discount_money: 40 },
    { money: 3.70375999, after_discount_money: 0 },
  ])
})

it('keeps two lines with the same goods and prices them separately', () => {
  const [newest, ...older] = [line({ goods_id: 2 }), line({ num: 1 }), line({ num: 5 })]
  expect(updateSelection([newest, ...older], ['1', '1', '3'], [{ id: 3 } as Goods], ({ id }) => line({ goods_id: id })))
    .toEqual([line({ goods_id: 3 }), ...older])
  const toPrice = (value: number) => ({ goods_id: 1, money: { success: true, value } })
  expect(applyPrices(older, [toPrice(100), toPrice(500)])).toMatchObject([{ money: 100 }, { money: 500 }])
})

const stored = {
  ...line({ unit_price: '0.00', num: '3', discount: '0', put_into_produce_num: 1, stock_out_num: '4', purchase_num: 0 }),
  goods: {
    name: '水泵',
    avatars: ['a.png'],
    attachments: [{ url: 'b.pdf' }],
    fieldValueList: [{ field_name: 'e___1', the_key: '2', the_value: '红', field: field('e___1', 'selector', '颜色', 'old') }],
  },
  fieldValueList: [
    { field_name: 'e___2', the_key: '1,2', the_value: '左,右', field: field('e___2', 'multi_selector', '接口') },
    { field_name: 'e___3', the_value: '木箱', field: field('e___3', 'text_ipt', '包装') },
    { field_name: 'e___8', the_key: '', the_value: '左', field: field('e___8', 'selector', '开门方向') },
  ],
} as unknown as ContractItem

it('converts stored lines for each page', () => {
  const before = structuredClone(stored)
  const prepareFor = (page: Parameters<typeof prepareLines>[1]) => prepareLines([stored], page)[0]
  expect(prepareFor('edit')).toMatchObject({
    title: '水泵',
    unit_price: 0,
    num: 3,
    amountPrice: 0,
    discount: 10,
    e___1: '2',
    e___2: '1,2',
    e___3: '木箱',
    goodsFields: { e___2: '左,右' },
    avatars: ['a.png'],
  })
  expect(prepareFor('edit').e___8).toBeUndefined()
  expect(prepareFor('contractDetail')).toMatchObject({
    discount: 10,
    e___1: '2',
    e___2: '左,右',
    progress: 33,
    stock_out_progress: 133,
    purchase_progress: 0,
    attachments: [{}],
  })
  expect(prepareLines([{ ...stored, discount_money: 100 }], 'contractDetail')).toMatchObject([{ discount: 6.67 }])
  expect(prepareFor('contractAudit')).not.toHaveProperty('attachments')
  expect(prepareFor('quotationDetail')).toMatchObject({ e___1: '红', attachments: [{}] })
  expect(prepareFor('quotationDetail')).not.toHaveProperty('progress')
  expect(stored).toEqual(before)
})

it('shows the values of a line and of its goods', () => {
  const linkedCustomer = { field_name: 'e___4', the_value: '华东机电', association_data: { mobile: '0', level: 0 } }
  const [prepared] = prepareLines([{
    ...stored,
    money: 0,
    unit_price: 2.123456789,
    fieldValueList: [...stored.fieldValueList!, linkedCustomer],
  }], 'edit')
  const rows = Object.fromEntries(getLineRows({ ...prepared, progress: 99 }, true))
  expect(rows).toMatchObject({ 单价: '2.12345678元', 金额: invalidFormula, 折扣: '10折', 投产进度: [99, 1, 3] })
  const attribute = { ...field('e___5', 'association_attr'), data: '{"top_fields":4,"has_fields":"level","me_type":"num_ipt"}' }
  const emptyAttribute = { ...field('e___7', 'association_attr'), data: '{"top_fields":4,"has_fields":"remark","me_type":"text_ipt"}' }
  const filled = { ...field('e___6', 'text_ipt'), auto_fill_rule: '{"obj":"goods","field":{"key":"name"}}' }
  const fields = [
    field('e___1', 'selector'),
    field('e___2', 'multi_selector'),
    field('e___3', 'text_ipt'),
    attribute,
    emptyAttribute,
    filled,
  ]
  const before = structuredClone(fields)
  const getValues = (line: GoodsLine) => getFieldCells(line, fields).map(({ value }) => value)
  expect(getValues(prepared)).toEqual(['红', '左,右', '木箱', '0', undefined, '水泵'])
  expect(getValues({ ...prepared, e___3: '纸箱', e___6: '泵', goodsFields: { e___2: '左', e___5: '2' } }))
    .toEqual(['红', '左', '纸箱', '2', undefined, '泵'])
  expect(fields).toEqual(before)
})

it('copies only compatible values from a quotation', () => {
  const itemFields = [field('e___8', 'text_ipt', '包装'), field('e___9', 'multi_selector', '接口')]
  const [same] = createLinesFromQuotation([stored], [field('e___1', 'selector', '颜色', 'old')], itemFields)
  expect(same).toMatchObject({ discount: 10, e___1: '2', e___8: '木箱' })
  expect(same).not.toHaveProperty('e___9')
  const [changed] = createLinesFromQuotation([stored], [field('e___1', 'selector', '颜色', 'new')], [])
  expect(changed).toMatchObject({ e___1: '', goods: { fieldValueList: [{ the_key: '', the_value: '' }] } })
})

it('keeps free lines of a quotation free when their price changes', () => {
  const free = createLinesFromQuotation([{ ...stored, money: 100, discount_money: 100 }], [], [])
  expect(applyPrices(free, [{ goods_id: 1, money: { success: true, value: 90 } }])).toMatchObject([{ after_discount_money: 0 }])
})

it.each<[formula: string, precision: number, line: unknown, document: unknown]>([
  ['3.14159', 2, 3.14, 3.14],
  ['3.99', 0, 3, 3],
  ['-1.239', 2, -1.23, -1.23],
  ['0', 2, 0, 0],
  ['CASE(1 > 2, 1)', 2, invalidFormula, 0],
  ['\'12台\'', 0, invalidFormula, 12],
  ['\'12\'', 0, 12, 12],
  ['\'台\'', 0, invalidFormula, invalidFormula],
  ['\' \'', 0, invalidFormula, invalidFormula],
  ['""', 0, invalidFormula, invalidFormula],
  ['1 +', 0, invalidFormula, invalidFormula],
])('shows the result of "%s" with %i decimals', (formula, precision, line, document) => {
  expect([getFormulaResult(formula, precision, 'line'), getFormulaResult(formula, precision, 'document')]).toEqual([line, document])
})

it('requests each formula field once, and sends no request without formula fields', async () => {
  const formula = field('e___5', 'formula', '佣金', '{"precision":"2"}')
  fieldFormula.mockResolvedValue({ data: [
    { id: '5', name: 'e___5', formula: '10/3' },
    { id: 6, name: 'e___6', formula: '1.123456789' },
    { id: 7, name: 'e___7', formula: '?' },
  ] })
  const values = await computeFormulaFields([formula, field('e___1', 'text_ipt'), formula], { money: 1 }, 'line')
  expect(fieldFormula.mock.calls).toEqual([[{ ids: [5], data: { money: 1 } }]])
  expect(values).toEqual({ e___5: 3.33, e___6: 1.12345678, e___7: invalidFormula })
  expect(clearInvalidFormulas(values)).toMatchObject({ e___5: 3.33, e___7: '' })

  fieldFormula.mockClear()
  expect(await computeFormulaFields([field('e___1', 'text_ipt')], {}, 'document')).toEqual({})
  expect(fieldFormula).not.toHaveBeenCalled()
})

it('rejects contracts and quotations if a required formula has no result', () => {
  const document = { customer_id: 1, linkman_id: 2, sales_user_id: 3, money: 8, advance: 0 }
  const fields = [{ ...field('e___5', 'formula', '佣金'), must_fill: 1 as const }]
  for (const check of [checkContract, checkQuotation]) {
    expect(check({ ...document, e___5: '' }, [line()], fields)).toEqual({ name: 'e___5', msg: '请填写佣金' })
    expect(check({ ...document, e___5: 0 }, [line()], fields)).toBeUndefined()
  }
})
