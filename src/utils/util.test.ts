import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import * as json from './json'
import { getFullNum } from './number'
import * as text from './text'
import * as timing from './timing'
import { tools } from './tools'
import * as util from './util'

describe('debounce and throttle', () => {
  beforeEach(() => { vi.useFakeTimers({ now: 0 }) })
  afterEach(() => { vi.useRealTimers() })

  /**
   * Returns when the wrapped function runs, if it is called at these times. "100@300" is the call at 100 ms, which ran
   * at 300 ms.
   */
  function getRuns(wrap: (fn: (call: number) => void) => (call: number) => void, calls: number[]) {
    const runs: string[] = []
    const wrapped = wrap(call => runs.push(`${call}@${Date.now()}`))
    for (const call of calls)
      setTimeout(wrapped, call, call)
    vi.runAllTimers()
    return runs.join(' ')
  }

  it.each([
    ['throttle runs the first call and ignores others within 200 ms', timing.throttle, [0, 100, 250], '0@0 250@250'],
    ['throttle with `trailing` runs the last ignored call later', (fn: (call: number) => void) => timing.throttle(fn, 200, true), [0, 50, 100], '0@0 100@300'],
    ['debounce only runs the last call', timing.debounce, [0, 100, 250], '250@450'],
  ])('%s', (_, wrap, calls, expected) => {
    expect(getRuns(wrap, calls)).toBe(expected)
  })

  it('runs a throttled function again if the clock is set back', () => {
    const fn = vi.fn()
    const wrapped = timing.throttle(fn)
    wrapped()
    vi.setSystemTime(-60000)
    wrapped()
    expect(fn).toHaveBeenCalledTimes(2)
  })
})

const log = '已派给$userName=王工$departmentName=售后部$处理'
const serializedTwice = JSON.stringify(JSON.stringify([{ a: 1 }]))

it.each<[string, unknown, unknown]>([
  ['parseJson parses a text', json.parseJson('{"a":1}', {}), { a: 1 }],
  ['parseJson returns the fallback for an invalid text', json.parseJson('{"a":', []), []],
  ['parseJson returns the fallback for null', json.parseJson('null', []), []],
  ['parseJson returns parsed values unchanged', json.parseJson([1], []), [1]],
  ['parseNestedJson parses JSON within JSON', json.parseNestedJson(serializedTwice), [{ a: 1 }]],
  ['parseNestedJson parses simple JSON', json.parseNestedJson('[1]'), [1]],
  ['parseNestedJson returns undefined for an empty text', json.parseNestedJson(''), undefined],
  ['isJSON accepts only objects and arrays', [json.isJSON('{}'), json.isJSON('1'), json.isJSON('null'), json.isJSON('{')], [true, false, false, false]],
  ['isNull returns true for false and missing values, but not for 0', [0, '', false, null, undefined, 'a'].map(util.isNull), [false, true, true, true, true, false]],
  ['isEmptyObject accepts objects without keys and undefined', [undefined, {}, { a: 0 }].map(util.isEmptyObject), [true, true, false]],
  ['queryString returns the last value of a repeated parameter', text.queryString('https://a.test/s?code=1&b=2&code=3', 'code'), '3'],
  ['queryString ignores everything after a second question mark', text.queryString('/s?a=1?b=2', 'b'), false],
  ['queryString returns false without a query', text.queryString('/s', 'a'), false],
  ['urlEncode escapes special characters and repeats the key for arrays', text.urlEncode({ a: '1&b=2', ids: [1, 2] }), 'a=1%26b%3D2&ids=1&ids=2'],
  ['compareVersion compares each part as a number', [['1.9.9', '1.10'], ['8.10.12.2', '8.10.12'], ['1.0', '1.0.0']].map(([a, b]) => text.compareVersion(a, b)), [-1, 1, 0]],
  ['analyseLogContent splits the text at names', util.analyseLogContent(log), ['已派给', { userName: { real_name: '王工' } }, { departmentName: { name: '售后部' } }, '处理']],
  ['analyseLogContent returns its own result unchanged', util.analyseLogContent(util.analyseLogContent(log)), util.analyseLogContent(log)],
  ['analyseLogContent keeps a "$" that doesn\'t mark a name', util.analyseLogContent('a.cn/?fileName=b 运费$20，$userName=王工$$5'), ['a.cn/?fileName=b 运费', '$20，', { userName: { real_name: '王工' } }, '', '$5']],
  ['analyseLogContent returns a text without names unchanged', util.analyseLogContent('已完成'), '已完成'],
  ['flatten joins nested keys', util.flatten({ a: [{ b: 1 }], c: null }), { 'a.0.b': 1, 'c': null }],
  ['getProgress returns a percentage with two decimal places', [util.getProgress(1, '3'), util.getProgress(1, 0), util.getProgress(undefined, 3)], ['33.33', 0, '0.00']],
  ['findMax limits counts to 9999+', util.findMax({ a: 10000, b: 9999, c: 0 }), { a: '9999+', b: 9999, c: '0' }],
  ['setMorKm formats distances', [999, '1234', 0, 'abc'].map(util.setMorKm), ['999m', '1.23km', '-', '-']],
  ['numberFormat adds units to large numbers', [9999.5, '123456'].map(value => util.numberFormat(value)), ['9999.5', '12.35万']],
  ['inputFormat only limits the decimal places to 2 or 8', [2, 4, 8].map(decimals => util.inputFormat('1.0123456789', undefined, decimals)), ['1.01', '1.0123456789', '1.01234567']],
  ['getFormatSeconds splits seconds into hours, minutes and seconds', util.getFormatSeconds(3725), { second: 5, minute: 2, hour: 1 }],
  ['getFullNum writes numbers without an exponent', [1.5e-7, 0.5, '1e-7'].map(getFullNum), ['0.00000015', 0.5, '1e-7']],
  ['tools.sub removes the seconds', tools.sub('2024-05-06 07:08:09', 0, 16), '2024-05-06 07:08'],
  ['tools.sub returns a shorter text unchanged', [tools.sub('2024-05-06', 0, 16), tools.sub(null, 0, 16)], ['2024-05-06', '']],
  ['tools.getLocalJson returns an empty address for invalid texts', [tools.getLocalJson(''), tools.getLocalJson('杭州')], Array.from({ length: 2 }).fill({ address: '', location: '' })],
  ['tools.toFixed rounds to fixed decimal places', [tools.toFixed('1.239'), tools.toFixed4(2), tools.toFixed(null)], ['1.24', '2.0000', '0.00']],
])('%s', (_, result, expected) => {
  expect(result).toEqual(expected)
})

it('converts a list in any order to a tree, with elements without a parent as roots', () => {
  const list = [{ id: 2, parent_id: 1 }, { id: 1, parent_id: 0 }, { id: 3, parent_id: 9, children: [] }]
  expect(util.arrayToTree(list)).toEqual([{ id: 1, parent_id: 0, children: [{ id: 2, parent_id: 1 }] }, { id: 3, parent_id: 9 }])
})

it('stores the typed number, and then limits it in a second update', async () => {
  const form = { num: '' as unknown }
  const limited = util.inputFilter({ detail: { value: '12' } }, form, 'num', { min: 1, max: 10 })
  expect(form.num).toBe('12')
  await limited
  expect(form.num).toBe(10)
})
