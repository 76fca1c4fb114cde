import { expect, it } from 'vitest'
import type { FormRule } from './validate'
import { checkTelephone, cleanPhone, initValidate } from './validate'

/** Returns the first error message for a field, or true if the value is valid. */
function validateField(rule: Partial<FormRule>, value: unknown) {
  const validator = initValidate([{ name: 'field', label: '名称', ...rule }])
  return validator.checkForm({ field: value }) || validator.errorList[0].msg
}

const amountRule = {
  must_fill: 1,
  rules: { number: true, min: 0.01 },
  messages: { number: '请输入有效的金额', min: '金额不能为0' },
}

it.each<[title: string, rule: Partial<FormRule>, value: unknown, expected: string | true]>([
  ['requires a value', { must_fill: 1 }, '', '请填写名称'],
  ['rejects an empty list', { must_fill: 1 }, [], '请填写名称'],
  ['accepts 0 as a value', { must_fill: 1 }, 0, true],
  ['accepts a missing optional value', { must_fill: 2 }, undefined, true],
  ['asks the user to select a value', { must_fill: 1, isSelect: true }, null, '请选择名称'],
  ['shows the message of the page', { must_fill: 1, messages: { required: '请写下名称' } }, '', '请写下名称'],
  ['prefers `rules.required` to `must_fill`', { must_fill: 1, rules: { required: false } }, '', true],
  ['requires an extension field', { must_fill: 1, type: 'text_ipt' }, '', '请填写名称'],
  ['replaces the rules of an extension field with those of its type', { type: 'text_ipt', rules: { maxlength: 2 } }, '长'.repeat(255), true],
  ['rejects a text that is too long', { type: 'text_ipt' }, '长'.repeat(256), '名称最多可以输入 255 个字符'],
  ['rejects a multi-line text that is too long', { type: 'multi_text_ipt' }, '长'.repeat(301), '名称最多可以输入 300 个字符'],
  ['asks the user to select a time', { must_fill: 1, type: 'datetime' }, '', '请选择名称'],
  ['asks the user to upload a photo', { must_fill: 1, type: 'shot' }, '[]', '请上传名称'],
  ['asks the user for the position', { must_fill: 1, type: 'location' }, '', '请点击获取位置信息'],
  ['accepts a mobile number', { type: 'mobile' }, '19912345678', true],
  ['rejects an incomplete mobile number', { type: 'mobile' }, '12345', '名称请填写正确的手机号'],
  ['accepts an empty mobile number if it is optional', { type: 'mobile' }, '', true],
  ['rejects an email address without a top-level domain', { type: 'email' }, 'a@b', '名称请输入有效的电子邮件地址'],
  ['accepts an email address', { type: 'email' }, 'wang.gong@mail.example.com', true],
  ['rejects a number with two decimal points', { type: 'num_ipt' }, '1.2.3', '名称请输入有效的数字'],
  ['rejects a number that is too large', { type: 'num_ipt' }, 10000000001, '名称最大值不能超过10000000000'],
  ['accepts a negative number', { type: 'num_ipt' }, '-0.5', true],
  ['requires a link', { must_fill: 1, type: 'association_object' }, '', '请填写名称'],
  ['accepts a link to a deleted record', { must_fill: 1, type: 'association_object' }, undefined, true],
  ['rejects letters in an amount', amountRule, 'abc', '请输入有效的金额'],
  ['rejects an amount of 0', amountRule, 0, '金额不能为0'],
])('%s', (_title, rule, value, expected) => {
  expect(validateField(rule, value)).toBe(expected)
})

it('returns one error per field, in the order of the fields, and none after the values are corrected', () => {
  const validator = initValidate(
    [{ name: 'remark', label: '备注', must_fill: 1 }, { name: 'e___1', label: '旧', must_fill: 1 }],
    [{ name: 'e___2', label: '说明', type: 'multi_text_ipt', must_fill: 1 }, { name: 'e___1', label: '新', must_fill: 1 }],
    5,
  )
  expect(validator.checkForm({ e___2: '超过五个字了' })).toBe(false)
  expect(validator.errorList.map(({ msg }) => msg)).toEqual(['请填写备注', '请填写新', '说明最多可以输入 5 个字符'])
  expect(validator.checkForm({ remark: 'a', e___1: 'b', e___2: 'c' })).toBe(true)
  expect(validator.errorList).toEqual([])
})

it('does not require extension fields that the user cannot fill in', () => {
  const extFields = ['location', 'banner', 'association_attr', 'formula'].map(type => ({ name: type, label: type, type, must_fill: 1 }))
  expect(initValidate([], extFields).checkForm({})).toBe(true)
})

it('accepts mobile and landline numbers', () => {
  expect(['16612345678', '19912345678', '0571-88888888', '8888888'].every(checkTelephone)).toBe(true)
  expect(['12012345678', '1381234567', '138123456789', '', undefined].some(checkTelephone)).toBe(false)
})

it('cleans phone numbers, even if the backend has sent them as numbers', () => {
  expect([13812345678, '+86 138-1234-5678', '+49 30 123456'].map(cleanPhone)).toEqual(['13812345678', '13812345678', '004930123456'])
})
