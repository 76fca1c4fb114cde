import { expect, it } from 'vitest'
import type { Values } from '@/utils/extFields'
import { mergeWithLatest } from './mergeWithLatest'

const file = { url: 'a.pdf', original_name: '图纸.pdf' }

it.each<[title: string, edited: Values, original: Values, latest: Values, result: Values]>([
  ['applies changes by colleagues', { name: '一厂', remark: '急' }, { name: '一厂', remark: '' }, { name: '二厂', remark: '' }, { name: '二厂', remark: '急' }],
  ['keeps edited values, even if a colleague has changed them too', { name: '三厂' }, { name: '一厂' }, { name: '二厂' }, { name: '三厂' }],
  ['ignores different formats of amounts, times and files', { sum: '100', time: '2026-01-02 08:30', files: [{ ...file, fileType: 'pdf' }], code: '' }, { sum: '100.00', time: '2026-01-02 08:30:00', files: [file], code: null }, { sum: '80.50', time: '2026-01-03 08:30:00', files: [], code: 'A1' }, { sum: '80.50', time: '2026-01-03 08:30:00', files: [], code: 'A1' }],
  ['treats a missing list as empty, and sends an empty list', { tags: [], files: [file] }, { files: [file] }, { tags: [3] }, { tags: [3], files: [] }],
  ['keeps the region together with the edited street', { area_code: 1, address: '星湖街 2 号' }, { area_code: 1, address: '星湖街 1 号' }, { area_code: 5, address: '人民路 9 号' }, { area_code: 1, address: '星湖街 2 号' }],
  ['applies all fields of an address that a colleague has selected', { customer_address_id: '', name: '一厂' }, { customer_address_id: null, name: '一厂' }, { customer_address_id: 7, full_address: '人民路 9 号', name: '一厂' }, { customer_address_id: 7, full_address: '人民路 9 号', name: '一厂' }],
  ['merges additions to and removals from a list', { tags: [1, 2, 4], files: '[{"url":"c","id":null}]' }, { tags: [1, 2, 3], files: '[{"url":"a"},{"url":"b"}]' }, { tags: ['2', 3, 5], files: '[{"url":"b"},{"url":"d"}]' }, { tags: [2, 4, 5], files: '[{"url":"c","id":null},{"url":"d"}]' }],
  ['keeps an added file if a colleague has cleared the list, and sends a cleared text as text', { files: [{ url: 'c' }], name: '' }, { files: [{ url: 'a' }], name: '一厂' }, { files: null, name: '' }, { files: [{ url: 'c' }], name: '' }],
  ['doesn\'t parse typed text that looks like a list', { standard: '[1.0]', profile: '["M8", "M10"]' }, { standard: '[3]', profile: '' }, { standard: '[2]', profile: '' }, { standard: '[1.0]', profile: '["M8", "M10"]' }],
  ['doesn\'t merge goods lines', { goods_list: [{ stock_id: 1, number: 3 }] }, { goods_list: [{ stock_id: 1, number: 2 }] }, { goods_list: [{ stock_id: 5, number: 2 }] }, { goods_list: [{ stock_id: 1, number: 3 }] }],
  ['treats a date and midnight of that date as equal', { day: '2026-01-02' }, { day: '2026-01-02 00:00:00' }, { day: '2026-01-05 00:00:00' }, { day: '2026-01-05 00:00:00' }],
  ['treats a timestamp as equal to its date, and JSON text as equal to its list', { day: '2026-01-02', files: '[{"url":"a.pdf","id":1}]' }, { day: new Date(2026, 0, 2).getTime(), files: [file] }, { day: '', files: [] }, { day: '', files: [] }],
  ['doesn\'t clear a link if a colleague has deleted the linked record', { e___7: 44 }, { e___7: 44 }, { e___7: undefined }, { e___7: undefined }],
  ['clears a text and a list that a colleague has cleared', { remark: '旧', photos: ['a.png'] }, { remark: '旧', photos: ['a.png'] }, { remark: null, photos: null }, { remark: '', photos: [] }],
  ['adds no fields that the form doesn\'t have', { name: '一厂' }, { name: '一厂' }, { name: '一厂', money: 5, status: 3 }, { name: '一厂' }],
])('%s', (_, edited, original, latest, result) => {
  expect(mergeWithLatest(edited, original, latest)).toEqual(result)
})

it('sends the original value again if an attempt to change it got no response', () => {
  const [wrong, right] = [{ name: '二厂' }, { name: '一厂' }]
  expect(mergeWithLatest(right, right, wrong, [wrong])).toEqual(right)
  // The first attempt may not have reached the backend.
  expect(mergeWithLatest(wrong, right, right, [wrong])).toEqual(wrong)

  const [one, two] = [{ files: ['a'] }, { files: ['a', 'b'] }]
  expect(mergeWithLatest(one, one, two, [two])).toEqual(one)
  expect(mergeWithLatest(two, two, one, [one])).toEqual(two)
})
