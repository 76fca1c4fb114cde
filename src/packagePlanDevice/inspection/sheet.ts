import { Enums } from '@/enums'
import { isStored } from '@/host/fileStore'
import type { CheckItem, FileRecord, PhotoOrigin } from '@/types/common'
import type { CheckedItem, InspectionRecord } from '@/types/inspection'
import { findOption, hasAutomaticResult, hasOptions, isRemovedOption, isSubmitted } from '@/utils/extFields'
import type { AssociationValue, Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { isNull } from '@/utils/util'
import { isEmpty } from '@/utils/validate'
import type { PartPickRow } from '../part/partLines'

const { YES, NO } = Enums.BOOL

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
  /** ID of the submitted record that the user has been notified of. */
  toldOf?: number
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

export const pickValues = (items: CheckItem[], values: Values): Values => Object.fromEntries(items.map(({ name }) => [name, values[name]]))

export function toDraft(items: CheckItem[], values: Values): SheetDraft {
  return {
    fieldValueList: items.map(item => ({ ...item, the_value: values[item.name] })),
    fieldValue: pickValues(items, values),
    ...values.goods_list && { goodsList: values.goods_list },
  }
}

const isFileItem = ({ type }: Pick<CheckItem, 'type'>) => type === 'file' || type === 'shot'

/** Returns the selected keys whose options still exist. */
function getExistingKeys({ field_options = [] }: CheckItem, keys: unknown) {
  const existingKeys = field_options.filter(option => !isRemovedOption(option)).map(({ the_key }) => String(the_key))
  return String(keys ?? '').split(',').filter(key => existingKeys.includes(key)).join()
}

/** Returns the values of all selection fields, without options that no longer exist. */
const getExistingChoices = (items: CheckItem[], values: Values) => Object.fromEntries(items.filter(hasOptions).map(item => [item.name, getExistingKeys(item, values[item.name])]))

const textTypes: CheckItem['type'][] = ['text_ipt', 'multi_text_ipt']
const readableTypes: CheckItem['type'][] = [...textTypes, 'num_ipt', 'mobile', 'email', 'express_number', 'date', 'datetime']

/**
 * Converts a stored value if the enterprise has changed the type of the item in the meantime. Files and a single
 * selected option are kept if the new type also has files or options. Text items accept all readable values. All other
 * items start empty.
 */
function convertValue(item: CheckItem, value: unknown, previousItem = item) {
  const isSingleOption = hasOptions(previousItem) && hasOptions(item) && !String(value).includes(',')
  if (previousItem.type === item.type || isSingleOption || (isFileItem(previousItem) && isFileItem(item)))
    return value
  const text = hasOptions(previousItem) ? String(value ?? '').split(',').map(key => findOption(previousItem, key)?.the_value).join() : readableTypes.includes(previousItem.type) && value
  return (textTypes.includes(item.type) && text) || ''
}

/**
 * Returns the initial values of the form. Removes options that no longer exist. Older drafts only have the IDs of
 * linked records, so these are shown instead of their names.
 */
export function toValues(items: CheckItem[], { fieldValue: storedValues = {}, fieldValueList = [], goodsList }: Partial<SheetDraft> = {}): Values {
  const storedItems = items.filter(({ name }) => name in storedValues)
  const fieldValue: Values = { ...storedValues, ...Object.fromEntries(storedItems.map(item => [item.name, convertValue(item, storedValues[item.name], fieldValueList.find(({ name }) => name === item.name))])) }
  const itemsWithOnlyId = items.filter(({ type, name }) => type === 'association_object' && fieldValue[name] && typeof fieldValue[name] !== 'object')
  const linkedRecords = Object.fromEntries(itemsWithOnlyId.map(({ name }) => [name, { id: fieldValue[name], label: String(fieldValue[name]) }]))
  return { ...fieldValue, ...getExistingChoices(items, fieldValue), ...linkedRecords, fieldValueList, goods_list: goodsList }
}

/** Returns the labels of the items that have lost their value or a selected option in `toValues`. */
export function getLostLabels(items: CheckItem[], previous: Values, current: Values) {
  return items.filter((item) => {
    const [before, after] = [previous, current].map(values => values[item.name]?.id ?? values[item.name])
    return !isEmpty(before) && (hasOptions(item) ? String(before) !== String(after) : isEmpty(after))
  }).map(({ label }) => label)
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
export const getAddedPaths = ({ fieldValueList }: SheetDraft) => getLocalPaths(fieldValueList.filter(isFileItem).map(({ the_value }) => the_value))

/** Replaces the file lists of a draft with those in `values`, for example after the files have been uploaded. */
export function updateFiles(draft: SheetDraft, values: Values): SheetDraft {
  const getLatestValue = ({ name, the_value, ...item }: SheetDraft['fieldValueList'][number]) => isFileItem(item as CheckItem) && values[name] ? values[name] : the_value
  const fieldValueList = draft.fieldValueList.map(item => ({ ...item, the_value: getLatestValue(item) }))
  return { ...draft, fieldValueList, fieldValue: Object.fromEntries(fieldValueList.map(({ name, the_value }) => [name, the_value])) }
}

/** Adds the location of a photo to a draft. The phone may only determine it after the draft was stored. */
export function updatePhotoOrigin(draft: SheetDraft, path: string, shot?: PhotoOrigin) {
  const lists = Object.entries(draft.fieldValue).filter(([, value]) => getLocalPaths({ value }).includes(path))
  const setOrigin = (file: FileRecord) => file.url === path ? { ...file, shot } : file
  return updateFiles(draft, Object.fromEntries(lists.map(([name, value]) => [name, JSON.stringify(parseFiles(value).map(setOrigin))])))
}

/** Returns the file lists as arrays, because spot check records don't accept JSON texts. */
export function toFileLists(items: CheckItem[], values: Values) {
  return Object.fromEntries(items.filter(isFileItem).flatMap(({ name }) => values[name] ? [[name, parseFiles(values[name])]] : []))
}

/** Returns the spare parts as request parameters. */
export function toGoodsList(lines: PartPickRow[] = []) {
  return lines.map(({ id, count, goods }) => ({ stock_id: id, number: count || 0, sale_price: goods?.selling_money || 0 }))
}

type ComparedItem = Pick<CheckedItem, 'label' | 'type' | 'is_exception'> & { value: unknown }

/**
 * Returns a comparable value. Ignores what the backend may change: trailing zeros of numbers, spaces around texts, the
 * order of selected options, and all keys of files except `url`.
 */
function normalizeValue({ type, value }: ComparedItem) {
  if (isNull(value) || !isSubmitted({ type }))
    return ''
  if (type === 'num_ipt')
    return Number(value)
  const isFiles = isFileItem({ type }) || type === 'sign'
  const parts = isFiles ? parseFiles(value).map(({ url }) => url) : type === 'multi_selector' ? String(value).split(',') : [String(value).trim()]
  return parts.sort().join()
}

/**
 * Returns a comparable text for all items. Ignores empty items, because records may not include them, and results that
 * depend on the value, because the enterprise may have changed the rule since.
 */
function summarize(items: ComparedItem[]) {
  const lines = items.map(item => ({ label: item.label, value: normalizeValue(item), isAbnormal: !hasAutomaticResult(item) && item.is_exception === YES.v }))
  return lines.filter(({ value, isAbnormal }) => value !== '' || isAbnormal).map(line => JSON.stringify(line)).sort().join()
}

/**
 * The label of a linked record can consist of several names. Returns the one that the submitted sheet contains, or the
 * whole label if none matches.
 */
const findRecordedName = (names = '', recordedName?: string) => names.split(' | ').find(name => name === recordedName) ?? names

/** Whether a record from a list has the same content as the sheet. */
export function hasSameContent({ fieldValueList, goodsList = [] }: SheetDraft, { ext_data = [], goods_record = [] }: Pick<InspectionRecord, 'ext_data' | 'goods_record'>) {
  const part = (code: string | undefined, count: unknown): ComparedItem => ({ label: code ?? '', type: 'num_ipt', value: Number(count) })
  const items = fieldValueList.map(({ label, type, selected, the_value, field_options }): ComparedItem => {
    const keys = hasOptions({ type }) ? String(the_value ?? '').split(',') : undefined
    const value = type === 'association_object'
      ? findRecordedName((the_value as AssociationValue | undefined)?.label, ext_data.find(item => item.label === label)?.value)
      : keys?.map(key => findOption({ field_options }, key)?.the_value).join() ?? the_value
    return { label, type, is_exception: selected === false ? YES.v : NO.v, value }
  })
  return summarize([...items, ...goodsList.map(({ goods, count }) => part(goods?.code, count))])
    === summarize([...ext_data, ...goods_record.map(({ goods, number }) => part(goods?.code, number))])
}
