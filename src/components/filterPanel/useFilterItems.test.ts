import { expect, it, vi } from 'vitest'
import { nextTick, reactive, ref } from 'vue'
import type { ExtField } from '@/types/common'
import { clearRange, setCreationPreset, setRange } from './itemValues'
import { toCondition } from './filterModel'
import type { FilterItem } from './types'
import { useFilterItems } from './useFilterItems'

function createPageItems() {
  return ref<FilterItem[]>([
    { title: '名', dataIndex: 'name', searchKey: 'customer_name', type: 'input', default: true },
    { title: '号', dataIndex: 'code', searchKey: 'customer_code', type: 'input', default: true },
  ])
}
const field: ExtField = { id: 1, name: 'e___1', label: '字段', type: 'text_ipt', module: 'customer', must_fill: 2 }

function createProps(overrides = {}) {
  return reactive({
    visible: false,
    screenConfig: createPageItems().value,
    fieldList: [field],
    moduleName: 'customer',
    filterJsonData: '' as unknown,
    ...overrides,
  })
}
const getChoiceWithout = (searchKey: string) => JSON.stringify(JSON.stringify([{ searchKey, isShow: false }]))
const getKeys = (items: FilterItem[]) => items.map(({ dataIndex }) => dataIndex)

it('applies the saved choice of visible items once it has loaded, but prefers a newer one', async () => {
  const props = createProps()
  const { items, visibleItems, setVisibleItems, rebuild } = useFilterItems(props)
  items.value[1].value = 'A'
  expect(getKeys(visibleItems.value)).toEqual(['name', 'code', 'e___1'])

  props.filterJsonData = getChoiceWithout('customer_name')
  await nextTick()
  expect(getKeys(visibleItems.value)).toEqual(['code'])
  expect(items.value[1].value).toBe('A')

  setVisibleItems(items.value.map(item => ({ ...item, default: item.dataIndex === 'name' })))
  expect(getKeys(visibleItems.value)).toEqual(['name'])
  expect(items.value[1].value).toBe('')
  props.screenConfig = createPageItems().value
  await nextTick()
  rebuild()
  expect(getKeys(visibleItems.value)).toEqual(['name'])
})

it('discards the choice of visible items when the page switches to another module', async () => {
  const props = createProps({ filterJsonData: getChoiceWithout('customer_name') })
  const { items, visibleItems, setVisibleItems } = useFilterItems(props)
  expect(getKeys(visibleItems.value)).toEqual(['code'])
  setVisibleItems(items.value.map(item => ({ ...item, default: item.dataIndex === 'e___1' })))
  expect(getKeys(visibleItems.value)).toEqual(['e___1'])
  Object.assign(props, { moduleName: 'contract', filterJsonData: '' })
  await nextTick()
  expect(getKeys(visibleItems.value)).toEqual(['name', 'code', 'e___1'])
})

it('shares its items with the page', () => {
  const props = createProps()
  const { items } = useFilterItems(props)
  items.value[0].value = 'A'
  expect(props.screenConfig[0].value).toBe('A')
  props.screenConfig[1].value = 'B'
  expect(items.value[1].value).toBe('B')
})

it('loads the options of an item each time the sheet opens, until it succeeds', async () => {
  const props = createProps()
  const load = vi.fn(() => Promise.resolve({ options: [{ id: 1, name: '甲' }] })).mockRejectedValueOnce(new Error('offline'))
  props.screenConfig[0].load = load
  const { items } = useFilterItems(props)
  const open = async (visible: boolean) => {
    props.visible = visible
    await new Promise(resolve => setTimeout(resolve))
  }
  expect(load).not.toHaveBeenCalled()
  await open(true)
  expect(items.value[0].options).toBeUndefined()
  for (const visible of [false, true, false, true])
    await open(visible)
  expect(items.value[0].options).toEqual([{ id: 1, name: '甲' }])
  expect(load).toHaveBeenCalledTimes(2)
})

function createPresetItems(): FilterItem[] {
  const options = ['全部', '一周', '一个月'].map((text, value) => ({ text, value }))
  return [
    { title: '按日期', dataIndex: 'only-data', type: 'only-data-radio-button', default: true, value: 0, options },
    { title: '创建时间', dataIndex: 'createDate', searchKey: 'createDate', type: 'data', default: true, startK: 'from', endK: 'to' },
  ]
}

it('filters by the dates of a preset even if the creation date is hidden', () => {
  const { items, activeItems, setVisibleItems } = useFilterItems(createProps({ screenConfig: createPresetItems(), fieldList: [] }))
  setCreationPreset(items.value, items.value[0], 2)
  setVisibleItems(items.value.map(item => ({ ...item, default: item.dataIndex === 'only-data' })))
  expect(toCondition(activeItems.value)).toMatchObject({ from: expect.stringMatching(/^2/), to: expect.stringMatching(/^2/) })
  setCreationPreset(items.value, items.value[0], 0)
  expect(toCondition(activeItems.value)).toEqual({})
})

it('deselects a preset when the creation date no longer matches it', async () => {
  const { items } = useFilterItems(createProps({ screenConfig: createPresetItems() }))
  const [preset, creationDate] = items.value
  const getPresetAfter = async (change: () => unknown) => {
    setCreationPreset(items.value, preset, 2)
    await nextTick()
    change()
    await nextTick()
    return preset.value
  }
  expect(await getPresetAfter(() => {})).toBe(2)
  expect(await getPresetAfter(() => clearRange(creationDate))).toBe(0)
  expect(await getPresetAfter(() => setRange(creationDate, '2024-05-06 00:00:00', '2024-05-07 00:00:00'))).toBe('')
  expect(await getPresetAfter(() => setCreationPreset(items.value, preset, 0))).toBe(0)
})

it.each([
  ['all items of the page, but no extension fields, with `noNoduleName`', { noNoduleName: true, filterJsonData: getChoiceWithout('customer_name') }, ['name', 'code']],
  ['no items with `isMall`', { isMall: true }, []],
  ['the items of the page with both', { isMall: true, noNoduleName: true }, ['name', 'code']],
])('shows %s', (_, overrides, expected) => {
  expect(getKeys(useFilterItems(createProps(overrides)).visibleItems.value)).toEqual(expected)
})
