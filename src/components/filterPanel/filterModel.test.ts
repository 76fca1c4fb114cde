import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ExtField, FieldType } from '@/types/common'
import { isWaitingForOther, setCreationPreset, setOption, setOwnPreset, setPath, setRange } from './itemValues'
import { buildItems, fieldsToItems, getSubmittedSearchKey, resetItem, toCondition } from './filterModel'
import type { FilterItem, FilterType } from './types'

function createItem(type: FilterType, overrides: Partial<FilterItem> = {}): FilterItem {
  return { title: 'k', dataIndex: 'k', type, default: true, startK: 'from', endK: 'to', ...overrides }
}

function createField(type: FieldType, overrides: Partial<ExtField> = {}): ExtField {
  return { id: 1, name: 'e___1', label: '字段', type, module: 'customer', must_fill: 2, ...overrides }
}

const range = { startTime: 'S', endTime: 'E' }

describe('request parameters', () => {
  it.each<[FilterType, Partial<FilterItem>, object]>([
    ['radio-button', { value: 2 }, { k: 2 }],
    ['radio-button', { value: 0 }, {}],
    ['only-data-radio-button', { value: 3 }, { k: 3 }],
    ['check-box', { value: [4, 5] }, { k: [4, 5] }],
    ['check-box', { value: [] }, { k: [] }],
    ['check-box', {}, {}],
    ['input', { value: '张' }, { k: '张' }],
    ['input', { value: 'LZ-V850 ' }, { k: 'LZ-V850' }],
    ['input', { value: '' }, {}],
    ['number', { value: '138' }, { k: '138' }],
    ['number-range', { value: ['10', '20.5'] }, { from: 10, to: 20.5 }],
    ['number-range', { value: ['10', ''] }, { from: 10 }],
    ['number-range', { value: ['', '-'] }, {}],
    ['number-range', { value: ['500', '60'] }, { from: 60, to: 500 }],
    ['number-range', { value: ['', '60'] }, { to: 60 }],
    ['data', { value: 'shown', ...range }, { from: 'S', to: 'E' }],
    ['data', { value: '', ...range }, {}],
    ['date_time_picker', { value: 'shown', ...range }, { from: 'S', to: 'E' }],
    ['date_time_picker_minute', { value: 'shown', ...range }, { from: 'S', to: 'E' }],
    ['time_picker', { value: 'shown', ...range }, { from: 'S', to: 'E', k: 'shown' }],
    ['address', { value: [33] }, { province_code: 33 }],
    ['address', { value: [33, 3301] }, { province_code: 33, city_code: 3301 }],
    ['address', { value: [33, 3301, 330106] }, { province_code: 33, city_code: 3301, area_code: 330106 }],
    ['my-picker', { value: 7 }, { k: 7 }],
    ['multi-picker', { value: 12 }, { k: 12 }],
    ['multi-select', { value: [1, 2] }, { k: [1, 2] }],
    ['multi-select', { value: null }, { k: null }],
    ['work-chat-user-name', { value: 5 }, { k: 5 }],
    ['customer-name', { value: 6 }, { k: 6 }],
    ['goods-name', { value: 8 }, { k: 8 }],
    ['association-object-selector', { value: [9] }, { k: [9] }],
    ['data-radio-button', { value: 1, ...range }, { k: 1, from: 'S', to: 'E' }],
    ['data-radio-button', { value: 0, ...range }, { from: 'S', to: 'E' }],
  ])('sends the input of %s %j as %j', (type, entered, condition) => {
    expect(toCondition([createItem(type, entered)])).toEqual(condition)
  })

  it('uses the later of two items that set the same parameter, and `isRest` of the last range', () => {
    const items = [
      createItem('data', { value: 'w', isRest: 'first' }),
      createItem('input', { value: 'a' }),
      createItem('data', { value: 'x', isRest: 'exec' }),
      createItem('input', { value: 'b' }),
    ]
    expect(toCondition(items)).toEqual({ k: 'b' })
    expect(getSubmittedSearchKey(items)).toBe('exec')
  })
})

describe('extension fields', () => {
  it.each<[FieldType, Partial<FilterItem>]>([
    ['text_ipt', { type: 'input', inputType: 'text' }],
    ['formula', { type: 'input', inputType: 'text' }],
    ['mobile', { type: 'number', inputType: 'number' }],
    ['num_ipt', { type: 'number-range', startK: 'e___1_start', endK: 'e___1_end' }],
    ['date', { type: 'data', startK: 'e___1_start', endK: 'e___1_end' }],
    ['datetime', { type: 'data', startK: 'e___1_start', endK: 'e___1_end' }],
    ['selector', { type: 'my-picker', options: [{ id: 3, name: '三', del: 1 }] }],
    ['multi_selector', { type: 'multi-select', options: [{ the_key: 3, the_value: '三', del: 1 }] }],
    ['association_object', { type: 'association-object-selector', data: '{"module":"goods"}' }],
  ])('creates a filter item for a field of type %s', (type, typeProps) => {
    const field = createField(type, { data: '{"module":"goods"}', field_options: [{ the_key: 3, the_value: '三', del: 1 }] })
    expect(fieldsToItems([field]))
      .toMatchObject([{ title: '字段', dataIndex: 'e___1', searchKey: 'e___1', filter_module_name: 'customer', ...typeProps }])
  })

  it('omits fields that lists cannot be filtered by', () => {
    const linkedField = createField('text_ipt', { isAssociationAttributeType: 'association_attr' })
    const types: FieldType[] = ['file', 'shot', 'location', 'sign', 'association_attr']
    expect(fieldsToItems([...types.map(type => createField(type)), linkedField])).toEqual([])
  })
})

describe('rebuilding the items', () => {
  it('keeps the user\'s input and the page\'s item objects', () => {
    const [kept, replaced] = [createItem('input', { value: 'a' }), createItem('data', { dataIndex: 'date', value: 'x', ...range })]
    const previousItems = buildItems([kept, replaced], [createField('num_ipt')])
    previousItems[2].value = ['1', '']
    const items = buildItems([createItem('data', { dataIndex: 'date' }), kept], [createField('num_ipt')], previousItems)
    expect(items[1]).toBe(kept)
    expect(toCondition(items)).toEqual({ k: 'a', from: 'S', to: 'E', e___1_start: 1 })
  })

  it('prefers a value that the page has set', () => {
    const previousItems = [createItem('radio-button', { value: 1 })]
    expect(buildItems([createItem('radio-button', { value: 3 })], [], previousItems)[0].value).toBe(3)
  })
})

describe('selecting values', () => {
  beforeEach(() => { vi.useFakeTimers({ now: new Date('2024-03-01T12:00:00') }) })
  afterEach(() => { vi.useRealTimers() })

  it.each([
    [1, '2024-02-23'],
    [2, '2024-01-31'],
    [3, '2023-12-02'],
    [4, '2023-03-02'],
  ])('preset %i filters by creation dates since %s', (preset, from) => {
    const items = [createItem('only-data-radio-button'), createItem('data', { searchKey: 'createDate' })]
    setCreationPreset(items, items[0], preset)
    expect(toCondition(items)).toEqual({ k: preset, from, to: '2024-03-01' })
    setCreationPreset(items, items[0], 0)
    expect(toCondition(items)).toEqual({ from: '', to: '' })
  })

  it('uses the period of the preset if it has one', () => {
    const options = [{ value: 1, text: '今日', period: 'day' }, { value: 3, text: '本月', period: 'month' }]
    const items = [createItem('only-data-radio-button', { options }), createItem('data', { searchKey: 'createDate' })]
    setCreationPreset(items, items[0], 3)
    expect(toCondition(items)).toEqual({ k: 3, from: '2024-03-01', to: '2024-03-31' })
  })

  it('filters work reports by time, other records by date', () => {
    const [report, other] = [createItem('data-radio-button', { filter_module_name: 'report_work_record' }), createItem('data-radio-button')]
    setOwnPreset(report, 1)
    setOwnPreset(other, 1)
    expect(report).toMatchObject({ startTime: '2024/02/23 00:00:00', endTime: '2024/03/01 23:59:59', content: '2024/02/23 - 2024/03/01' })
    expect(toCondition([other])).toEqual({ k: 1, from: '2024/02/23', to: '2024/03/01' })
    setOwnPreset(report, 0)
    expect(report).toMatchObject({ startTime: '', endTime: '', content: '' })
  })

  it.each<[FilterType, string, object]>([
    ['data', '2024/05/06 - 2024/05/07', { from: '2024-05-06 07:08:09', to: '2024-05-07 10:11:12' }],
    ['date_time_picker_minute', '2024/05/06/07:08 - 2024/05/07/10:11', { from: '2024-05-06 07:08:09', to: '2024-05-07 10:11:12' }],
    ['date_time_picker', '2024/05/06/07:08:09 - 2024/05/07/10:11:12', { from: '2024-05-06 07:08:09', to: '2024-05-07 10:11:12' }],
    ['time_picker', '07:08 - 10:11', { from: '07:08', to: '10:11', k: '07:08 - 10:11' }],
  ])('%s shows the selected range as %s', (type, text, condition) => {
    const dateItem = createItem(type)
    setRange(dateItem, '2024-05-06 07:08:09', '2024-05-07 10:11:12')
    expect(dateItem.value).toBe(text)
    expect(toCondition([dateItem])).toEqual(condition)
  })

  it('sorts dates, but lets times of day span midnight', () => {
    const [date, time] = [createItem('data'), createItem('time_picker')]
    for (const item of [date, time])
      setRange(item, '2024-05-07 22:00:00', '2024-05-06 06:00:00')
    expect(toCondition([date])).toEqual({ from: '2024-05-06 06:00:00', to: '2024-05-07 22:00:00' })
    expect(toCondition([time])).toMatchObject({ from: '22:00', to: '06:00' })
  })

  it('deselects the preset if the user selects a range', () => {
    const dateItem = createItem('data-radio-button', { value: 2 })
    setRange(dateItem, '2024-05-06 00:00:00', '2024-05-07 00:00:00')
    expect(dateItem).toMatchObject({ value: 0, content: '2024/05/06 - 2024/05/07' })
    expect(toCondition([dateItem])).toEqual({ from: '2024-05-06 00:00:00', to: '2024-05-07 00:00:00' })
  })

  it('sets the options of a dependent item, and clears its value if the selection has changed', () => {
    const source = createItem('my-picker', { dataIndex: 'source', associatedItem: 'k' })
    const dependent = createItem('my-picker', { isAssociated: true, inWareType: ['in'], outWareType: ['out'], value: 9 })
    const items = [source, dependent]
    expect(isWaitingForOther(items, dependent)).toBe(true)
    const results = [1, 1, 2, 3].map((id) => {
      setOption(items, source, id)
      const { options, value } = dependent
      dependent.value = 5
      return [options, value]
    })
    expect(results).toEqual([[['in'], ''], [['in'], 5], [['out'], ''], [[], '']])
    expect(isWaitingForOther(items, dependent)).toBe(false)
  })

  it('filters by the last node of a path', () => {
    const tree = createItem('multi-picker')
    setPath(tree, [1, 12])
    expect(toCondition([tree])).toEqual({ k: 12 })
    setPath(tree, [])
    expect(toCondition([tree])).toEqual({})
  })
})

it('clears all values on reset, but sets 1 if `is_supplier_enabled` is set', () => {
  const types: FilterType[] = ['radio-button', 'check-box', 'number-range', 'data', 'address', 'my-picker', 'multi-picker', 'customer-name', 'association-object-selector']
  const items = types.map(type => createItem(type, { value: [1], options: { id: 1, real_name: 'x' }, ...range }))
  const supplier = createItem('radio-button', { value: 2, is_supplier_enabled: true })
  const preset = createItem('data-radio-button', { value: 2, ...range, content: 'x' })
  ;[...items, supplier, preset].forEach(resetItem)
  expect(toCondition(items)).toEqual({})
  expect(toCondition([supplier])).toEqual({ k: 1 })
  expect(toCondition([preset])).toEqual({ from: '', to: '' })
  expect(items[7].options).toBeUndefined()
})
