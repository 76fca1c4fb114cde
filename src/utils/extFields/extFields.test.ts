import { describe, expect, it } from 'vitest'
import type { CheckItem, ExtField, FieldDefinition, FieldType } from '@/types/common'
import { findFieldError, getEditorValue, getFillValue, getValueBySameLabel, isNormalValue, loadAssociationAttrData, parseExactNumber, prepareAssociation, toCheckItems, toResultParams, toSubmittedValue } from '.'

const options = [{ the_key: 1, the_value: '良好' }, { the_key: 2, the_value: '磨损' }, { the_key: 3, the_value: '断裂', del: 1 as const }]

function field(type: FieldType, more: Partial<ExtField> = {}): ExtField {
  return { id: 7, name: 'e___7', label: '字段', type, module: 'device', must_fill: 2, ...more }
}

const attribute = (settings: object) => prepareAssociation(field('association_attr', { data: JSON.stringify(settings) }))

describe('stored and submitted values', () => {
  const file = [{ url: '/a.pdf', full_url: 'http://host/a.pdf' }]

  it.each<[string, ExtField, unknown, unknown]>([
    ['leading zeros and spaces', field('text_ipt'), ' 00123 ', ' 00123 '],
    ['line breaks and emoji', field('multi_text_ipt'), 'a\n👷‍♀️', 'a\n👷‍♀️'],
    ['all digits of a long number', field('num_ipt'), '12345678901234567890', '12345678901234567890'],
    ['a number without its trailing decimal point', field('num_ipt'), '-12.', '-12'],
    ['an empty text for a minus without digits', field('num_ipt'), '-', ''],
    ['a number without leading zeros', field('num_ipt'), '-000.5', '-0.5'],
    ['a pasted phone number without the country code', field('mobile'), '\u202D+86 138 0000 0001\u202C', '13800000001'],
    ['a phone number without dashes', field('mobile'), '+86 138-0000-0001', '13800000001'],
    ['a foreign phone number with its country code', field('mobile'), '+49 171 1234567', '00491711234567'],
    ['a foreign phone number without punctuation', field('mobile'), '+1 (415) 555-0123', '0014155550123'],
    ['two phone numbers', field('mobile'), '68881234 68881235', '68881234 68881235'],
    ['two phone numbers with spaces', field('mobile'), '138 0000 0001 138 0000 0002', '138 0000 0001 138 0000 0002'],
    ['an email address without the space that keyboards add', field('email'), 'li@example.com ', 'li@example.com'],
    ['the date of a timestamp', field('date'), new Date(2024, 1, 3, 23, 59).getTime(), '2024-02-03'],
    ['a date', field('date'), '2024-02-03', '2024-02-03'],
    ['a date and time', field('datetime'), '2024-02-03 04:05:06', '2024-02-03 04:05:06'],
    ['an empty text for an invalid date', field('date'), 'soon', ''],
    ['the numeric key of an option that is stored as a string', field('selector', { field_options: options }), '2', 2],
    ['an empty text for the key 0', field('selector', { field_options: options }), 0, ''],
    ['several options, including a removed one', field('multi_selector', { field_options: options }), '1,3', '1,3'],
    ['files that are stored as JSON', field('file'), JSON.stringify(file), JSON.stringify(file)],
    ['files that are stored as an array', field('sign'), file, JSON.stringify(file)],
    ['an empty text for missing photos', field('shot'), undefined, ''],
    ['an empty text for a missing value', field('text_ipt'), undefined, ''],
    ['the number 0', field('formula'), 0, '0'],
  ])('submits %s', (_, definition, stored, submitted) => {
    expect(toSubmittedValue(definition, getEditorValue(definition, { e___7: stored }))).toBe(submitted)
  })

  it('shows the label of a linked record and submits its ID', () => {
    const linked = field('association_object')
    const value = getEditorValue(linked, { e___7: '三号线', fieldValueList: [{ field_name: 'e___7', association_data: { id: 44 } }] })
    expect(value).toEqual({ id: 44, label: '三号线' })
    expect(toSubmittedValue(linked, value)).toBe(44)
    // The linked record was deleted.
    expect(toSubmittedValue(linked, getEditorValue(linked, { e___7: '三号线' }))).toBeUndefined()
    expect(toSubmittedValue(linked, getEditorValue(linked, {}))).toBe('')
  })
})

describe('association attributes', () => {
  const linked = {
    id: 5,
    code: '00123',
    num: '12',
    customer: { name: '华东厂' },
    fieldValueList: [{ field: { name: 'e___9' }, the_value: '6222020200112233445' }],
  }
  const record = {
    fieldValueList: [{ field_name: 'e___3', association_data: linked }],
    customer: { level: '', fieldValueList: [{ field_name: 'e___level', the_value: 'A' }] },
  }

  it.each<[string, string, string | undefined, unknown, unknown]>([
    ['a field of the linked record', 'code', undefined, '00123', '00123'],
    ['a number', 'num', undefined, '12', 12],
    ['a field of a nested object', 'customer.name', undefined, '华东厂', '华东厂'],
    ['an extension field with a long number', 'e___9', undefined, '6222020200112233445', '6222020200112233445'],
    ['a placeholder in forms, and 0 elsewhere, for a missing nested object', 'team.name', undefined, '无', 0],
    ['an extension field of an object in the record', 'level', 'customer', '', 'A'],
    ['0 for an object that the record does not have', 'level', 'goods', '', 0],
  ])('shows %s', (_, has_fields, sys_obj, inForm, inDisplay) => {
    const prepared = attribute({ top_fields: 3, has_fields, me_type: 'num_ipt', sys_obj })
    if (!sys_obj)
      expect(getEditorValue(prepared, record)).toBe(inForm)
    expect(loadAssociationAttrData([prepared], { ...record })).toHaveProperty('e___7', inDisplay)
  })

  it.each<[FieldType, 'form' | 'card' | 'scan', FieldType]>([
    ['num_ipt', 'form', 'text_ipt'],
    ['banner', 'form', 'banner'],
    ['num_ipt', 'card', 'association_attr'],
    ['sign', 'card', 'sign'],
    ['banner', 'scan', 'association_attr'],
  ])('changes the type %s in a %s to %s', (me_type, mode, type) => {
    const definition: FieldDefinition = field('association_attr', { data: JSON.stringify({ me_type }) })
    expect(prepareAssociation(definition, mode).type).toBe(type)
    expect(definition.type).toBe('association_attr')
  })

  it.each([['12.5', 12.5], ['007', '007'], ['1e3', '1e3'], ['NaN', 'NaN'], ['9007199254740993', '9007199254740993'], [null, 0], ['  ', 0], [undefined, 0]])('converts an empty value to 0, and a text to a number if all characters stay the same: %j', (value, number) => {
    expect(parseExactNumber(value)).toBe(number)
  })
})

describe('values from a selected record', () => {
  const customer = {
    name: '华东厂',
    state: '磨损',
    states: '良好,磨损',
    several: '良好,磨损,断裂',
    linked: '1,2',
    zero: 0,
    fieldValueList: [{ field_name: 'e___4', the_value: '00123' }],
  }
  const commas = [
    { the_key: 4, the_value: '磨损,断裂,变形' },
    { the_key: 5, the_value: '良好,磨损' },
    { the_key: 6, the_value: '断裂' },
    { the_key: 7, the_value: '良好' },
  ]
  const rule = (key: string | number, is_sys = 1, parent_id: string | number = 'customer') => ({
    auto_fill_rule: JSON.stringify({ is_sys, field: { key, parent_id } }),
    field_options: options,
  })

  it.each<[string, ExtField, unknown]>([
    ['a text', field('text_ipt', rule('name')), '华东厂'],
    ['the value of an extension field', field('text_ipt', rule('4')), '00123'],
    ['the value of an extension field whose ID is a number', field('text_ipt', rule(4)), '00123'],
    ['the option with the same text', field('selector', rule('state')), 2],
    ['the options with the same texts', field('multi_selector', rule('states')), ['1', '2']],
    ['an option whose text contains a comma', field('selector', { ...rule('states'), field_options: commas }), 5],
    ['several options, if the text of one contains a comma', field('multi_selector', { ...rule('several'), field_options: commas }), ['5', '6']],
    ['no options if none has the text', field('multi_selector', rule('name')), []],
    ['nothing if the value is 0', field('num_ipt', rule('zero')), undefined],
    ['nothing if the text is not an option', field('selector', rule('name')), undefined],
    ['nothing if the rule is for another kind of record', field('text_ipt', rule('name', 1, 'goods')), undefined],
    ['nothing if the field has no rule', field('text_ipt'), undefined],
    ['the value of an association attribute', attribute({ sys_obj: 'customer', has_fields: '4', me_type: 'text_ipt' }), '00123'],
  ])('copies %s from a customer', (_, definition, value) => {
    expect(getFillValue(definition, customer, 'customer')).toEqual(value)
  })

  it('copies the keys of the selected options from a record that another field links to', () => {
    expect(getFillValue(field('multi_selector', rule('linked', 0, 3)), customer, 'e___3')).toEqual(['1', '2'])
    expect(getFillValue(field('multi_selector', rule('linked', 0, 3)), customer, 'customer')).toBeUndefined()
  })

  it('copies values from fields with the same label, including 0, but no options', () => {
    const rows = (type: FieldType, the_value: any) => [{ field_name: 'e___1', the_value, field: field(type) }]
    expect(getValueBySameLabel(field('num_ipt'), rows('num_ipt', 0))).toBe('0')
    expect(getValueBySameLabel(field('text_ipt'), rows('selector', '良好'))).toBeUndefined()
  })
})

describe('results of check items', () => {
  const number = (lower_limit: number | null, upper_limit: number | null): CheckItem =>
    field('num_ipt', { inspection_content_field: { lower_limit, upper_limit } })
  const choice = (type: FieldType, exception_data?: string): CheckItem =>
    field(type, { field_options: options, inspection_content_field: { lower_limit: null, upper_limit: null, exception_data } })
  const withComma = {
    ...choice('selector', '断裂,正常,有噪音'),
    field_options: [{ the_key: 1, the_value: '正常' }, { the_key: 2, the_value: '正常,有噪音' }],
  }

  it.each<[string, CheckItem, unknown, boolean | undefined]>([
    ['a number below the limit is abnormal', number(10, null), '9', false],
    ['a negative number within the limits is normal', number(-18, -5), '-5', true],
    ['the lower limit is normal', number(10, null), '10', true],
    ['an empty number is normal', number(10, null), '', true],
    ['the number 0 is abnormal below the limit', number(10, null), '0', false],
    ['a number above the limit is abnormal', number(0, 3.14), '3.14159', false],
    ['the upper limit is normal', number(null, 0), '0', true],
    ['a number without limits keeps its previous result', { ...number(null, null), selected: false }, '5', false],
    ['a field that is not a check item has no result', field('num_ipt'), '5', undefined],
    ['a selected abnormal option is abnormal', choice('selector', '磨损,断裂'), '2', false],
    ['any other option is normal', choice('selector', '磨损,断裂'), 1, true],
    ['a missing selection is normal', choice('selector', '磨损'), '', true],
    ['several options are abnormal if one of them is', choice('multi_selector', '磨损'), ['1', '2'], false],
    ['an abnormal option whose text contains a comma is abnormal', withComma, 2, false],
    ['an option is normal although its text is a part of an abnormal one', withComma, 1, true],
    ['options are abnormal although another one combines their texts', { ...choice('selector', '断裂,漏油,断裂,漏油'), field_options: ['断裂', '漏油', '断裂,漏油'].map((the_value, index) => ({ the_key: index + 1, the_value })) }, 1, false],
    ['an option without a rule has no result', choice('selector'), 2, undefined],
    ['a text has no automatic result', choice('text_ipt', '磨损'), '磨损', undefined],
  ])('%s', (_, item, value, normal) => {
    expect(isNormalValue(item, value)).toBe(normal)
  })
})

it.each<[string, Partial<FieldDefinition>, string[]]>([
  ['num_ipt', { inspection_content_field: { lower_limit: 0, upper_limit: null } }, ['上限', 'null', '下限', '0']],
  ['selector', { inspection_content_field: { lower_limit: null, upper_limit: null, exception_data: '磨损' } }, ['正常值', '良好', '异常值', '磨损']],
  ['multi_selector', {}, ['正常值', '良好,磨损', '异常值', 'null']],
  ['text_ipt', {}, []],
])('returns reference values and results for a %s field', (type, more, rows) => {
  const [item] = toCheckItems([field(type as FieldType, { field_options: options, ...more })])
  expect(item.promptArr!.flatMap(({ label, value }) => [label, String(value)])).toEqual(rows)
  expect(toResultParams([item, { ...item, name: 'e___8e', selected: false }])).toEqual({ i___7: 2, i___8e: 1 })
})

it.each<[string, FieldType | undefined, unknown, string]>([
  ['rejects a required text of spaces', 'text_ipt', '   ', '字段不能为空'],
  ['rejects the number 0', 'num_ipt', 0, '字段不能为空'],
  ['accepts the text 0', 'num_ipt', '0', ''],
  ['rejects a missing selection', 'selector', '', '请选择字段'],
  ['rejects an empty list of files', 'file', '[]', '请上传字段'],
  ['skips positions, because no form submits them', 'location', '', ''],
  ['skips formulas, because the user cannot enter them', 'formula', '', ''],
  ['accepts an email address that contains a space', 'email', 'li@ example.com', ''],
  ['rejects an email address with an incomplete domain', 'email', 'li@example.c', '字段请输入有效的电子邮件地址'],
  ['rejects an empty field that the page defines itself', undefined, undefined, '字段不能为空'],
])('%s', (_, type, value, message) => {
  const fields = [{ name: 'a', label: '字段', must_fill: 1 as const, type }, { name: 'b', label: '另一个', must_fill: 1 as const }]
  expect(findFieldError(fields, { a: value, b: 'x' })?.msg ?? '').toBe(message)
})
