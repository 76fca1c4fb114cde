import { expect, it } from 'vitest'
import type { FilterItem } from './types'
import { groupItems, isItemVisible, toBackend, toPhoneStorage } from './visibility'

function createItem(overrides: Partial<FilterItem> = {}): FilterItem {
  return { title: 't', dataIndex: 'name', searchKey: 'customer_name', type: 'input', default: true, ...overrides }
}
const pageItem = createItem()
const field = createItem({ dataIndex: 'e___1', searchKey: 'e___1', default: undefined, filter_module_name: 'customer' })

/** Encoded as JSON twice, as in the backend's response. */
function getSavedWithout(...hidden: FilterItem[]) {
  return JSON.stringify(JSON.stringify(toBackend([pageItem, field].map(item => ({ ...item, default: !hidden.includes(item) })))))
}

function getStoredWithout(...hidden: FilterItem[]) {
  return toPhoneStorage([pageItem, field].map(item => ({ ...item, default: !hidden.includes(item) })))
}

it.each([
  ['shows all items if the user has not chosen yet', {}, [true, true]],
  ['hides an item of the page that the saved choice hides', { saved: getSavedWithout(pageItem) }, [false, true]],
  ['hides an extension field that the saved choice hides', { saved: getSavedWithout(field) }, [true, false]],
  ['prefers the copy on the phone for extension fields', { saved: getSavedWithout(), stored: getStoredWithout(pageItem, field) }, [true, false]],
  ['ignores the copy on the phone for items of the page', { saved: '', stored: getStoredWithout(pageItem, field) }, [true, false]],
  ['hides an extension field that is missing in the saved choice', { saved: JSON.stringify(JSON.stringify(toBackend([pageItem]))) }, [true, false]],
  ['hides an extension field that is missing in the copy on the phone', { stored: toPhoneStorage([pageItem]) }, [true, false]],
  ['shows all items if the saved choice is not valid JSON', { saved: '{"' }, [true, true]],
])('%s', (_, choice, expected) => {
  expect([isItemVisible(pageItem, false, choice), isItemVisible(field, true, choice)]).toEqual(expected)
})

it('ignores the saved choice for items without a `searchKey`', () => {
  const itemWithoutKey = createItem({ searchKey: undefined, default: false })
  expect(isItemVisible(itemWithoutKey, false, { saved: JSON.stringify(JSON.stringify([{ isShow: true }])) })).toBe(false)
})

it('groups the items by module and omits extension fields without one', () => {
  const fieldWithoutModule = { ...field, filter_module_name: undefined }
  const moduleItem = createItem({ filter_module_name: 'customer' })
  const isField = (item: FilterItem) => item.dataIndex.startsWith('e___')
  expect(groupItems([pageItem, fieldWithoutModule, field, moduleItem], isField)).toEqual([
    { title: '', items: [pageItem] },
    { title: '扩展字段', items: [moduleItem, field] },
  ])
})
