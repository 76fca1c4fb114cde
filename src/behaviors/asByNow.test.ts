import { expect, it } from 'vitest'
import type { Values } from '@/utils/extFields'
import { asByNow } from './asByNow'

const file = { url: 'a.pdf', original_name: '图纸.pdf' }

it.each<[what: string, sent: Values, opened: Values, now: Values, result: Values]>([
  ['brings what a colleague has changed', { name: '一厂', remark: '急' }, { name: '一厂', remark: '' }, { name: '二厂', remark: '' }, { name: '二厂', remark: '急' }],
  ['keeps what was typed, also where both have changed it', { name: '三厂' }, { name: '一厂' }, { name: '二厂' }, { name: '三厂' }],
  ['knows what forms write otherwise', { sum: '100', time: '2026-01-02 08:30', files: [{ ...file, fileType: 'pdf' }], code: '' }, { sum: '100.00', time: '2026-01-02 08:30:00', files: [file], code: null }, { sum: '80.50', time: '2026-01-03 08:30:00', files: [], code: 'A1' }, { sum: '80.50', time: '2026-01-03 08:30:00', files: [], code: 'A1' }],
  ['knows an empty list, and sends one', { tags: [], files: [file] }, { files: [file] }, { tags: [3] }, { tags: [3], files: [] }],
  ['takes a region with the street that was typed for it', { area_code: 1, address: '星湖街 2 号' }, { area_code: 1, address: '星湖街 1 号' }, { area_code: 5, address: '人民路 9 号' }, { area_code: 1, address: '星湖街 2 号' }],
  ['brings a chosen address whole', { customer_address_id: '', name: '一厂' }, { customer_address_id: null, name: '一厂' }, { customer_address_id: 7, full_address: '人民路 9 号', name: '一厂' }, { customer_address_id: 7, full_address: '人民路 9 号', name: '一厂' }],
  ['joins what two people do to a list', { tags: [1, 2, 4], files: '[{"url":"c","id":null}]' }, { tags: [1, 2, 3], files: '[{"url":"a"},{"url":"b"}]' }, { tags: ['2', 3, 5], files: '[{"url":"b"},{"url":"d"}]' }, { tags: [2, 4, 5], files: '[{"url":"c","id":null},{"url":"d"}]' }],
  ['knows an emptied list from an emptied text', { files: [{ url: 'c' }], name: '' }, { files: [{ url: 'a' }], name: '一厂' }, { files: null, name: '' }, { files: [{ url: 'c' }], name: '' }],
  ['leaves texts as they were typed', { standard: '[1.0]', profile: '["M8", "M10"]' }, { standard: '[3]', profile: '' }, { standard: '[2]', profile: '' }, { standard: '[1.0]', profile: '["M8", "M10"]' }],
  ['takes goods lines as one choice', { goods_list: [{ stock_id: 1, number: 3 }] }, { goods_list: [{ stock_id: 1, number: 2 }] }, { goods_list: [{ stock_id: 5, number: 2 }] }, { goods_list: [{ stock_id: 1, number: 3 }] }],
  ['knows a date that comes with a time', { day: '2026-01-02' }, { day: '2026-01-02 00:00:00' }, { day: '2026-01-05 00:00:00' }, { day: '2026-01-05 00:00:00' }],
  ['knows what a form takes in', { day: '2026-01-02', files: '[{"url":"a.pdf","id":1}]' }, { day: new Date(2026, 0, 2).getTime(), files: [file] }, { day: '', files: [] }, { day: '', files: [] }],
  ['sends nothing that its form does not know', { name: '一厂' }, { name: '一厂' }, { name: '一厂', money: 5, status: 3 }, { name: '一厂' }],
])('%s', (_, sent, opened, now, result) => {
  expect(asByNow(sent, opened, now)).toEqual(result)
})

it('keeps an old value that was typed again after an attempt without an answer', () => {
  const [wrong, right] = [{ name: '二厂' }, { name: '一厂' }]
  expect(asByNow(right, right, wrong, [wrong])).toEqual(right)
  // The attempt may not have arrived.
  expect(asByNow(wrong, right, right, [wrong])).toEqual(wrong)

  const [one, two] = [{ files: ['a'] }, { files: ['a', 'b'] }]
  expect(asByNow(one, one, two, [two])).toEqual(one)
  expect(asByNow(two, two, one, [one])).toEqual(two)
})
