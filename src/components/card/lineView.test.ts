import { describe, expect, it } from 'vitest'
import { toLineView } from './lineView'
import type { LineView } from './lineView'

const getTextOrKind = (view: LineView) => view.kind === 'pieces' ? view.pieces.map(({ text }) => text).join('|') : view.kind
const toView = (type: string, value?: unknown, rest = {}) => toLineView({ type, value, ...rest })

const locationJson = JSON.stringify({ address: '吴中大道 1 号', location: { latitude: '31.2', longitude: 120.6 } })
const twoUsers = [{ real_name: '李工' }, { real_name: '王工' }]

it.each<[type: string, value: unknown, textOrKind: string]>([
  ['txt', 'a'.repeat(100), 'a'.repeat(100)],
  ['txt', 'a'.repeat(101), `${'a'.repeat(100)}...`],
  ['txt', `${'a'.repeat(99)}😀`, `${'a'.repeat(99)}...`],
  ['txt', '', '无'],
  ['enums_tag', '', '无'],
  ['tags', [{ name: '重点' }, { name: '保修' }], '重点|保修'],
  ['txt-phone-array', [{ name: '李工', phone: '1' }, { name: '王工' }], '李工|[1]|\n王工'],
  ['location', locationJson, '吴中大道 1 号'],
  ['location', '{"half', '无'],
  ['user', twoUsers[0], '李工'],
  ['user', null, '无'],
  ['userArr', twoUsers, '李工,王工'],
  ['userArr', [{ real_name: 'a'.repeat(101) }], 'a'.repeat(101)],
  ['userChildArr', twoUsers, '李工\n王工'],
  ['userChildArr', [], '无'],
  ['department', { name: '售后部' }, '售后部'],
  ['look', 'x', '查看'],
  ['attachments', '[]', '无'],
  ['attachments', `[{"url":"${'a'.repeat(200)}"}]`, 'files'],
  ['banner', '无', '无'],
  ['image_local', [], '无'],
  ['somethingElse', 'x', 'none'],
])('shows a line of type %s with the value %j as %j', (type, value, textOrKind) => {
  expect(getTextOrKind(toView(type, value))).toBe(textOrKind)
})

describe('links', () => {
  it.each([
    ['phone', '13800000001', 'call'],
    ['express_number', 'SF1', 'parcel'],
    ['location', locationJson, 'place'],
  ])('shows a value of type %s as a link', (type, value, action) => {
    expect(toView(type, value)).toMatchObject({ pieces: [{ action, target: value }] })
  })

  it.each(['phone', 'express_number', 'location', 'look', 'lookAttach'])('adds no link to an empty line of type %s', (type) => {
    expect(toView(type, '无')).toEqual({ kind: 'pieces', pieces: [{ text: '无' }] })
  })

  it('adds a link to call a person next to their name, if there is a phone number', () => {
    const createNameWithPhone = (value: string) => toView('txt', '李工', { children: { label: '', value, type: 'btn' } })
    expect(createNameWithPhone('138')).toMatchObject({ pieces: [{ text: '李工' }, { text: '[138]', action: 'call', target: '138' }] })
    expect(getTextOrKind(createNameWithPhone(''))).toBe('李工')
  })
})

it('lets WeCom render the names of users', () => {
  expect(toLineView({ type: 'userArr', value: twoUsers }, true)).toEqual({ kind: 'names', list: twoUsers, separator: ',' })
  expect(getTextOrKind(toLineView({ type: 'user', value: {} }, true))).toBe('无')
})
