import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { getAssociationDataDetail } from '@/api/common'
import type { CheckItem, FieldType } from '@/types/common'
import type { Values } from '@/utils/extFields'
import { useExtensionFields } from './useExtensionFields'
import { useAutofill } from './useAutofill'

vi.mock('@/api/common')

function field(id: number, type: FieldType = 'text_ipt', more: Partial<CheckItem> = {}): CheckItem {
  return { id, name: `e___${id}`, label: '字段', type, module: 'device', must_fill: 2, ...more }
}

/** Creates the form of a page with these fields and values. */
function createForm(items: CheckItem[], values: Values, more = {}) {
  const props = reactive({
    items,
    allItem: [],
    values,
    isWatchChange: true,
    fieldFillCustomer: false,
    fieldFillGoods: false,
    fieldFillContract: false,
    fieldFillContractItme: false,
    sameNameFill: false,
    ...more,
  })
  const { fillFromRecord, fillAll } = useAutofill(props)
  const onResultChange = vi.fn()
  const { entries, changeValue, changeResult } = useExtensionFields(props, {
    onValuesApplied: fillAll,
    onRecordLinked: fillFromRecord,
    onResultChange,
  })
  return {
    props,
    onResultChange,
    changeResult,
    enter: (index: number, value: unknown) => changeValue(entries.value[index], value),
    getValues: () => entries.value.map(({ value }) => value),
    entries,
  }
}

/** Waits until changes by the page and responses are processed. */
async function settle() {
  await nextTick()
  await new Promise(resolve => setTimeout(resolve))
}

let pendingResponses: Record<string, (data: Values) => void>
beforeEach(() => {
  vi.clearAllMocks()
  pendingResponses = {}
  vi.mocked(getAssociationDataDetail).mockImplementation(({ id }: any) => new Promise((resolve) => {
    pendingResponses[id] = data => resolve({ success: true, data })
  }))
})

it('keeps the input when the page changes another field', async () => {
  const { props, enter, getValues } = createForm([field(1), field(2)], { e___1: 'stored', e___2: 'b' })
  enter(0, 'typed')
  props.values = { e___1: 'stored', e___2: 'c' }
  await settle()
  expect(getValues()).toEqual(['typed', 'c'])
  props.values.e___1 = 'from the page'
  await settle()
  expect(getValues()).toEqual(['from the page', 'c'])
  props.items = [field(3), ...props.items]
  await settle()
  expect(getValues()).toEqual(['', 'from the page', 'c'])
})

it('keeps the selected option if the previously stored one has been deleted', async () => {
  const createItems = (...keys: number[]) =>
    [field(1, 'selector', { field_options: keys.map(the_key => ({ the_key, the_value: `选项 ${the_key}` })) })]
  const { props, enter, getValues } = createForm(createItems(1, 2), { e___1: '1' })
  enter(0, 2)
  props.items = createItems(2)
  await settle()
  expect(getValues()).toEqual([2])
})

it('clears the values of the previous record when another one is loaded', async () => {
  const types: FieldType[] = ['text_ipt', 'date', 'file', 'sign', 'selector']
  const { props, enter, getValues } = createForm(types.map((type, index) => field(index, type)), { id: 1, e___1: '2024-02-03' })
  const entered = ['typed', '2030-01-31', [{ url: '/a.pdf' }], [{ url: '/b.png' }], 2]
  entered.forEach((value, index) => enter(index, value))
  props.values = { id: 1, remark: 'x' }
  await settle()
  expect(getValues()).toEqual(entered)
  props.values = { id: 2, e___4: 3 }
  await settle()
  expect(getValues()).toEqual(['', '', '', '', 3])
})

it('shows the attributes of the last linked record, regardless of the order of the responses', async () => {
  const attribute = field(2, 'association_attr', { data: JSON.stringify({ top_fields: 1, has_fields: 'code', me_type: 'text_ipt' }) })
  const autofilled = field(3, 'text_ipt', { auto_fill_rule: JSON.stringify({ field: { key: 'name', parent_id: 1 } }) })
  const { enter, getValues } = createForm([field(1, 'association_object'), attribute, autofilled], { e___3: 'initial' })
  enter(0, { id: 5, label: 'A' })
  enter(0, { id: 6, label: 'B' })
  pendingResponses[6]({ id: 6, code: '006', name: 'Bravo' })
  pendingResponses[5]({ id: 5, code: '005', name: 'Alpha' })
  await settle()
  expect(getValues().slice(1)).toEqual(['006', 'Bravo'])

  enter(0, { id: 7, label: 'C' })
  pendingResponses[7]({ id: 7 })
  await settle()
  expect(getValues().slice(1)).toEqual(['无', 'initial'])

  enter(0, { id: 8, label: 'D' })
  enter(2, 'typed while loading')
  pendingResponses[8]({ id: 8, code: '008', name: 'Delta' })
  await settle()
  expect(getValues().slice(1)).toEqual(['008', 'typed while loading'])
})

it('removes stored copies when another record is linked, but keeps entered texts and other links', async () => {
  const createCopy = (id: number, key: string, type?: FieldType) =>
    field(id, type, { auto_fill_rule: JSON.stringify({ field: { key, parent_id: 1 } }) })
  const values = {
    e___2: 'Alpha',
    e___3: 'entered',
    e___4: 'Customer',
    fieldValueList: [
      { field_name: 'e___1', association_data: { id: 5, name: 'Alpha' } },
      { field_name: 'e___4', association_data: { id: 7 } },
    ],
  }
  const { enter, getValues } = createForm(
    [field(1, 'association_object'), createCopy(2, 'name'), createCopy(3, 'code'), createCopy(4, 'name', 'association_object')],
    values,
  )
  // If the same record is selected again, the copy stays, because the request may fail.
  enter(0, { id: 5, label: 'A' })
  expect(getValues()[1]).toBe('Alpha')
  enter(0, { id: 6, label: 'B' })
  expect(getValues().slice(1)).toEqual(['', 'entered', { id: 7, label: 'Customer' }])
  pendingResponses[6]({ id: 6, name: 'Bravo' })
  await settle()
  expect(getValues().slice(1)).toEqual(['Bravo', 'entered', { id: 7, label: 'Customer' }])
  enter(0, { id: 8, label: 'C' })
  expect(getValues()[1]).toBe('')
  enter(1, 'Alpha')
  pendingResponses[8]({ id: 8 })
  await settle()
  expect(getValues()[1]).toBe('Alpha')
})

/** Creates a form with a field that copies the level of the selected customer. */
function createLevelForm(values: Values) {
  const level = field(1, 'text_ipt', { auto_fill_rule: JSON.stringify({ is_sys: 1, field: { key: 'level', parent_id: 'customer' } }) })
  return createForm([level], values, { fieldFillCustomer: true })
}

async function respondWithLevel(id: number, the_value: string) {
  pendingResponses[id]({ fieldValueList: [{ field_name: 'e___level', the_value }] })
  await settle()
}

it('loads the selected customer only once', async () => {
  const { props, getValues } = createLevelForm({ customer_id: 1, customer: {} })
  await respondWithLevel(1, 'A')
  props.values = { customer_id: 1, customer: {}, remark: 'typed' }
  await settle()
  expect(getAssociationDataDetail).toHaveBeenCalledTimes(1)
  expect(getValues()).toEqual(['A'])
})

it('removes the values of a customer who is no longer selected, but keeps later input', async () => {
  const { props, enter, getValues } = createLevelForm({ customer_id: 1, customer: {} })
  await respondWithLevel(1, 'A')
  expect(getValues()).toEqual(['A'])

  props.values = { customer_id: 2, customer: {} }
  await settle()
  expect(getValues()).toEqual([''])
  await respondWithLevel(2, '')
  expect(getValues()).toEqual([''])

  props.values = { customer_id: 3, customer: {} }
  await settle()
  props.values = {}
  await settle()
  await respondWithLevel(3, 'C')
  expect(getValues()).toEqual([''])

  enter(0, 'typed')
  props.values = { remark: 'x' }
  await settle()
  expect(getValues()).toEqual(['typed'])
})

it('loads the customer again after an error, and keeps what the user types in the meantime', async () => {
  const { props, enter, getValues } = createLevelForm({})
  vi.mocked(getAssociationDataDetail).mockRejectedValueOnce('offline')
  props.values = { customer_id: 4, customer: {} }
  await settle()
  props.values = { customer_id: 4, customer: {} }
  await settle()
  enter(0, 'typed while loading')
  await respondWithLevel(4, 'D')
  expect(getValues()).toEqual(['typed while loading'])
})

it('keeps the results of check items in sync with the page', async () => {
  const items = [
    field(1, 'text_ipt', { selected: true }),
    field(2, 'num_ipt', { selected: true, inspection_content_field: { lower_limit: 10, upper_limit: null } }),
  ]
  const saved = items.map(({ name, selected }) => ({ name, selected }))
  const { props, enter, changeResult, onResultChange, entries } = createForm(items, { fieldValueList: saved }, { showSwitch: true })
  const getResults = () => [entries.value.map(({ selected }) => selected), props.items.map(({ selected }) => selected)]
  onResultChange.mockImplementation(({ name, selected }: CheckItem) => {
    props.values.fieldValueList.find((row: CheckItem) => row.name === name).selected = selected
  })
  changeResult(entries.value[0], false)
  enter(1, '9')
  await settle()
  expect(getResults()).toEqual([[false, false], [false, false]])

  props.values = { fieldValueList: [{ name: 'e___1', selected: true }] }
  await settle()
  expect(getResults()).toEqual([[true, false], [true, false]])
})

it('checks existing input against the latest limits, also in a draft', async () => {
  const createItems = ({ upperLimit, isOptionRemoved = true }: { upperLimit?: number, isOptionRemoved?: boolean }) => [
    field(1, 'num_ipt', {
      selected: true,
      inspection_content_field: upperLimit === undefined ? null : { lower_limit: 10, upper_limit: upperLimit },
    }),
    field(2, 'selector', {
      selected: true,
      inspection_content_field: { lower_limit: null, upper_limit: null, exception_data: '磨损' },
      field_options: [{ the_key: 1, the_value: '磨损', del: isOptionRemoved ? 1 : 2 }],
    }),
    field(3, 'num_ipt', { selected: true, inspection_content_field: { lower_limit: 10, upper_limit: null } }),
  ]
  const { props, enter, entries } = createForm(createItems({ upperLimit: 20, isOptionRemoved: false }), {}, { showSwitch: true })
  const getResults = () => [entries.value.map(({ selected }) => selected), props.items.map(({ selected }) => selected)]
  const applyUpperLimit = async (upperLimit?: number) => {
    props.items = createItems({ upperLimit })
    await settle()
    return getResults()
  }
  enter(0, '30')
  enter(1, 1)
  expect(getResults()[0]).toEqual([false, false, true])
  expect(await applyUpperLimit(20)).toEqual([[false, true, true], [false, true, true]])
  expect(await applyUpperLimit(40)).toEqual([[true, true, true], [true, true, true]])
  expect((await applyUpperLimit(20))[0]).toEqual([false, true, true])
  expect((await applyUpperLimit())[0]).toEqual([true, true, true])

  const draft = { e___1: '30', e___2: '', fieldValueList: [1, 2].map(id => ({ name: `e___${id}`, selected: false })) }
  expect(createForm(createItems({ upperLimit: 40 }), draft, { showSwitch: true }).entries.value.map(({ selected }) => selected))
    .toEqual([true, true, true])
})

it('keeps the results when the page adds items and replaces the existing ones', async () => {
  const createItems = (length: number) => Array.from({ length }, (_, id) => field(id, 'text_ipt', { selected: true }))
  const { props, changeResult, entries } = createForm(createItems(2), {}, { showSwitch: true })
  const getResults = () => [entries.value.map(({ selected }) => selected), props.items.map(({ selected }) => selected)]
  changeResult(entries.value[0], false)
  for (const length of [3, 4]) {
    props.items = createItems(length)
    await settle()
    expect(getResults()).toEqual(Array.from({ length: 2 }).fill([false, ...Array.from({ length: length - 1 }).fill(true)]))
  }
  props.items = createItems(4).map(item => ({ ...item, selected: false }))
  await settle()
  expect(getResults()[0]).toEqual([false, false, false, false])
})
