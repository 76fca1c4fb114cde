import { isStored } from '@/host/fileStore'
import type { CheckItem, FileRecord, PhotoOrigin } from '@/types/common'
import { hasOptions, isRemovedOption } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { isEmpty } from '@/utils/validate'
import type { PartPickRow } from '../part/partLines'

/** Check sheet that is stored on the phone until it is submitted. */
export interface SheetDraft {
  /** The rendered items with their values and results. */
  fieldValueList: (CheckItem & { the_value: unknown })[]
  fieldValue: Values
  /** Used spare parts. Spot checks have none. */
  goodsList?: PartPickRow[]
  /**
   * Set if an attempt to submit the sheet got no response. The backend may still have stored it, as a record created
   * after this time.
   */
  unansweredSince?: string
}

/** Number of items per page. Maintenance sheets render further pages while the user scrolls. */
export const itemsPerPage = 10

/**
 * Returns how many pages to render, so that they include all items of the draft. Values of items that aren't
 * rendered would be lost.
 */
export function getPageCount(items: CheckItem[], draft?: SheetDraft) {
  const isInDraft = items.map(({ name }) => name in (draft?.fieldValue ?? {}))
  return Math.max(Math.ceil((isInDraft.lastIndexOf(true) + 1) / itemsPerPage), 1)
}

export function toDraft(items: CheckItem[], values: Values): SheetDraft {
  return {
    fieldValueList: items.map(item => ({ ...item, the_value: values[item.name] })),
    fieldValue: Object.fromEntries(items.map(({ name }) => [name, values[name]])),
    ...values.goods_list && { goodsList: values.goods_list },
  }
}

/** Returns the same text for all item types whose values have the same format. */
const getFormat = ({ type }: Pick<CheckItem, 'type'>) => type === 'shot' ? 'file' : type === 'multi_text_ipt' ? 'text_ipt' : type
const isFileItem = (item: Pick<CheckItem, 'type'>) => getFormat(item) === 'file'

/** Returns the stored value of an item. Removes selected options that no longer exist. */
function restoreValue(item: CheckItem, value: unknown) {
  if (hasOptions(item)) {
    const existingKeys = (item.field_options ?? []).filter(option => !isRemovedOption(option)).map(({ the_key }) => String(the_key))
    return String(value ?? '').split(',').filter(key => existingKeys.includes(key)).join()
  }
  // Older drafts only have the ID of a linked record, so it is shown instead of the name.
  const hasOnlyId = item.type === 'association_object' && value && typeof value !== 'object'
  return hasOnlyId ? { id: value, label: String(value) } : value
}

/**
 * Returns the initial values of the form. An item starts empty if the enterprise has changed its type in the meantime,
 * and the value doesn't fit the new one.
 */
export function toValues(items: CheckItem[], { fieldValueList: storedItems = [], goodsList }: Partial<SheetDraft> = {}): Values {
  const findItem = (stored: CheckItem) => items.find(item => item.name === stored.name && getFormat(item) === getFormat(stored))
  const fieldValueList = storedItems.filter(findItem)
  const values = fieldValueList.map(stored => [stored.name, restoreValue(findItem(stored)!, stored.the_value)])
  return { ...Object.fromEntries(values), fieldValueList, goods_list: goodsList }
}

/** Returns the labels of the items that have lost their value or a selected option in `toValues`. */
export function getLostLabels(items: CheckItem[], { fieldValue }: SheetDraft, values: Values) {
  const toText = (value: any) => String(value?.id ?? value ?? '')
  return items
    .filter(({ name }) => !isEmpty(toText(fieldValue[name])) && toText(fieldValue[name]) !== toText(values[name]))
    .map(({ label }) => label)
}

function parseFiles(value: unknown) {
  const files = parseJson<unknown>(value, undefined)
  return Array.isArray(files) ? files as FileRecord[] : []
}

/** Returns the paths of all files in the form values that haven't been uploaded yet. */
export const getLocalPaths = (values: Values = {}) => Object.values(values).flatMap(parseFiles).map(file => file?.url).filter(isStored)

/**
 * Returns the local paths in the file fields of a draft, so that the app can delete these files later. Ignores other
 * fields, because the data of a linked record could contain the path of any file on the phone.
 */
export function getAddedPaths({ fieldValueList }: SheetDraft) {
  return getLocalPaths(fieldValueList.filter(isFileItem).map(({ the_value }) => the_value))
}

/** Adds the location of a photo to a draft. The phone may only determine it after the draft was stored. */
export function updatePhotoOrigin(draft: SheetDraft, path: string, shot?: PhotoOrigin): SheetDraft {
  const setOrigin = (file: FileRecord) => file.url === path ? { ...file, shot } : file
  const lists = Object.entries(draft.fieldValue).filter(([, value]) => getLocalPaths({ value }).includes(path))
  const updatedLists = lists.map(([name, value]) => [name, JSON.stringify(parseFiles(value).map(setOrigin))])
  return { ...draft, ...toDraft(draft.fieldValueList, { ...draft.fieldValue, ...Object.fromEntries(updatedLists) }) }
}

/** Returns the file lists as arrays, because spot check records don't accept JSON texts. */
export function toFileLists(items: CheckItem[], values: Values) {
  return Object.fromEntries(items.filter(isFileItem).flatMap(({ name }) => values[name] ? [[name, parseFiles(values[name])]] : []))
}

/** Returns the spare parts as request parameters. */
export function toGoodsList(lines: PartPickRow[] = []) {
  return lines.map(({ id, count, goods }) => ({ stock_id: id, number: count || 0, sale_price: goods?.selling_money || 0 }))
}
