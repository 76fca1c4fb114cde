import { expect, it } from 'vitest'
import type { FilterItem } from './types'
import { groupItems, isShown, toSaved, toStored } from './visibility'

const item = (more: Partial<FilterItem> = {}): FilterItem => ({ title: 't', dataIndex: 'name', searchKey: 'customer_name', type: 'input', default: true, ...more })
const own = item()
const field = item({ dataIndex: 'e___1', searchKey: 'e___1', default: undefined, filter_module_name: 'customer' })

/** As the backend answers it: the sent text as JSON once more. */
const saved = (...hidden: FilterItem[]) => JSON.stringify(JSON.stringify(toSaved([own, field].map(one => ({ ...one, default: !hidden.includes(one) })))))
const stored = (...hidden: FilterItem[]) => toStored([own, field].map(one => ({ ...one, default: !hidden.includes(one) })))

it.each([
  ['nothing was chosen', {}, [true, true]],
  ['the backend knows a choice', { saved: saved(own) }, [false, true]],
  ['the backend knows another', { saved: saved(field) }, [true, false]],
  ['the device has its own for fields', { saved: saved(), stored: stored(own, field) }, [true, false]],
  ['the device has it alone', { saved: '', stored: stored(own, field) }, [true, false]],
  ['a field is newer than the choice', { saved: JSON.stringify(JSON.stringify(toSaved([own]))) }, [true, false]],
  ['a field is newer than the copy', { stored: toStored([own]) }, [true, false]],
  ['the saved text is broken', { saved: '{"' }, [true, true]],
])('%s', (_, choice, shown) => {
  expect([isShown(own, false, choice), isShown(field, true, choice)]).toEqual(shown)
})

it('an item without a key follows the page, whatever was saved', () => {
  const nameless = item({ searchKey: undefined, default: false })
  expect(isShown(nameless, false, { saved: JSON.stringify(JSON.stringify([{ isShow: true }])) })).toBe(false)
})

it('groups the page\'s own conditions before those of modules', () => {
  const homeless = { ...field, filter_module_name: undefined }
  const special = item({ filter_module_name: 'customer' })
  const isField = (one: FilterItem) => one.dataIndex.startsWith('e___')
  expect(groupItems([own, homeless, field, special], isField)).toEqual([
    { title: '', items: [own] },
    { title: '扩展字段', items: [special, field] },
  ])
})
