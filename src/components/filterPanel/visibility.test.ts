import { expect, it } from 'vitest'
import type { FilterItem } from './types'
import { groupItems, isShown, toBackend, toPhoneStorage } from './visibility'

const item = (more: Partial<FilterItem> = {}): FilterItem => ({ title: 't', dataIndex: 'name', searchKey: 'customer_name', type: 'input', default: true, ...more })
const own = item()
const field = item({ dataIndex: 'e___1', searchKey: 'e___1', default: undefined, filter_module_name: 'customer' })

/** Encoded as JSON twice, as in the backend's response. */
const saved = (...hidden: FilterItem[]) => JSON.stringify(JSON.stringify(toBackend([own, field].map(one => ({ ...one, default: !hidden.includes(one) })))))
const stored = (...hidden: FilterItem[]) => toPhoneStorage([own, field].map(one => ({ ...one, default: !hidden.includes(one) })))

it.each([
  ['shows all items if the user has not chosen yet', {}, [true, true]],
  ['hides an item of the page that the saved choice hides', { saved: saved(own) }, [false, true]],
  ['hides an extension field that the saved choice hides', { saved: saved(field) }, [true, false]],
  ['prefers the copy on the phone for extension fields', { saved: saved(), stored: stored(own, field) }, [true, false]],
  ['ignores the copy on the phone for items of the page', { saved: '', stored: stored(own, field) }, [true, false]],
  ['hides an extension field that is missing in the saved choice', { saved: JSON.stringify(JSON.stringify(toBackend([own]))) }, [true, false]],
  ['hides an extension field that is missing in the copy on the phone', { stored: toPhoneStorage([own]) }, [true, false]],
  ['shows all items if the saved choice is not valid JSON', { saved: '{"' }, [true, true]],
])('%s', (_, choice, shown) => {
  expect([isShown(own, false, choice), isShown(field, true, choice)]).toEqual(shown)
})

it('ignores the saved choice for items without a `searchKey`', () => {
  const nameless = item({ searchKey: undefined, default: false })
  expect(isShown(nameless, false, { saved: JSON.stringify(JSON.stringify([{ isShow: true }])) })).toBe(false)
})

it('groups the items by module and omits extension fields without one', () => {
  const homeless = { ...field, filter_module_name: undefined }
  const special = item({ filter_module_name: 'customer' })
  const isField = (one: FilterItem) => one.dataIndex.startsWith('e___')
  expect(groupItems([own, homeless, field, special], isField)).toEqual([
    { title: '', items: [own] },
    { title: '扩展字段', items: [special, field] },
  ])
})
