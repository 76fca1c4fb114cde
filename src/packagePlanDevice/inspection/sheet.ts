import { isStored } from '@/host/fileStore'
import type { CheckItem, FileRecord, PhotoOrigin } from '@/types/common'
import type { CheckedItem, InspectionRecord } from '@/types/inspection'
import { isChoice, isJudgedByValue, isRetired, isSubmitted, optionOf } from '@/utils/extFields'
import type { LinkedObject, Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { isNull } from '@/utils/util'
import type { PartPickRow } from '../part/partLines'

/** An unsent sheet as it lies on the phone. */
export interface SheetDraft {
  /** The items as they were drawn, each with its value and its result. */
  fieldValueList: (CheckItem & { the_value: unknown })[]
  fieldValue: Values
  /** Used spare parts; spot checks have none. */
  goodsList?: PartPickRow[]
  /** When the sheet was opened, if it has been on its way since and nobody knows whether it has arrived. */
  unansweredSince?: string
  /** The record of which the person has read that it has arrived. */
  toldOf?: number
}

/** Long sheets are drawn a page at a time. */
export const perPage = 10

/** As many pages as the draft has filled: what is not drawn would be missing from the next draft and from the record. */
export function pagesFor(items: CheckItem[], draft?: SheetDraft) {
  const drawn = items.map(({ name }) => name in (draft?.fieldValue ?? {}))
  return Math.max(Math.ceil((drawn.lastIndexOf(true) + 1) / perPage), 1)
}

export function toDraft(items: CheckItem[], values: Values): SheetDraft {
  return {
    fieldValueList: items.map(item => ({ ...item, the_value: values[item.name] })),
    fieldValue: Object.fromEntries(items.map(({ name }) => [name, values[name]])),
    ...values.goods_list && { goodsList: values.goods_list },
  }
}

const holdsFiles = ({ type }: Pick<CheckItem, 'type'>) => type === 'file' || type === 'shot'

/** What of a choice is still offered. */
function offeredOf({ field_options = [] }: CheckItem, keys: unknown) {
  const offered = field_options.filter(option => !isRetired(option)).map(({ the_key }) => String(the_key))
  return String(keys ?? '').split(',').filter(key => offered.includes(key)).join()
}

/** The choices among the values, without what is no longer offered. */
export const offeredChoices = (items: CheckItem[], values: Values) => Object.fromEntries(items.filter(isChoice).map(item => [item.name, offeredOf(item, values[item.name])]))

const texts: CheckItem['type'][] = ['text_ipt', 'multi_text_ipt']
const readable: CheckItem['type'][] = [...texts, 'num_ipt', 'mobile', 'email', 'express_number', 'date', 'datetime']

/** What an item makes of a value from before the enterprise has changed its type: texts take over what can be read, all others ask again. */
function carriedOver(item: CheckItem, value: unknown, former = item) {
  const isOneChoice = isChoice(former) && isChoice(item) && !String(value).includes(',')
  if (former.type === item.type || isOneChoice || (holdsFiles(former) && holdsFiles(item)))
    return value
  const text = isChoice(former) ? String(value ?? '').split(',').map(key => optionOf(former, key)?.the_value).join() : readable.includes(former.type) && value
  return (texts.includes(item.type) && text) || ''
}

/** What the form starts with: what is no longer offered is asked for again. Older drafts know only the ids of linked records. */
export function toValues(items: CheckItem[], { fieldValue: held = {}, fieldValueList = [], goodsList }: Partial<SheetDraft> = {}): Values {
  const known = items.filter(({ name }) => name in held)
  const fieldValue: Values = { ...held, ...Object.fromEntries(known.map(item => [item.name, carriedOver(item, held[item.name], fieldValueList.find(({ name }) => name === item.name))])) }
  const links = items.filter(({ type, name }) => type === 'association_object' && fieldValue[name] && typeof fieldValue[name] !== 'object')
  const linked = Object.fromEntries(links.map(({ name }) => [name, { id: fieldValue[name], label: String(fieldValue[name]) }]))
  return { ...fieldValue, ...offeredChoices(items, fieldValue), ...linked, fieldValueList, goods_list: goodsList }
}

function filesOf(value: unknown) {
  const files = parseJson<unknown>(value, undefined)
  return Array.isArray(files) ? files as FileRecord[] : []
}

/** The files among a form's values that are on this phone only. */
export const keptPaths = (values: Values = {}) => Object.values(values).flatMap(filesOf).map(file => file?.url).filter(isStored)

/** Those of a draft that somebody has added to it: what a linked record shows may name any file of the phone. */
export const ownPaths = ({ fieldValueList }: SheetDraft) => keptPaths(fieldValueList.filter(holdsFiles).map(({ the_value }) => the_value))

/** The draft with the files of a later attempt, of which some have been uploaded since. */
export function withFiles(draft: SheetDraft, values: Values): SheetDraft {
  const newer = ({ name, the_value, ...item }: SheetDraft['fieldValueList'][number]) => holdsFiles(item as CheckItem) && values[name] ? values[name] : the_value
  const fieldValueList = draft.fieldValueList.map(item => ({ ...item, the_value: newer(item) }))
  return { ...draft, fieldValueList, fieldValue: Object.fromEntries(fieldValueList.map(({ name, the_value }) => [name, the_value])) }
}

/** The draft with what is known by now of where a photo was taken. */
export function withShot(draft: SheetDraft, path: string, shot?: PhotoOrigin) {
  const lists = Object.entries(draft.fieldValue).filter(([, value]) => keptPaths({ value }).includes(path))
  const learn = (file: FileRecord) => file.url === path ? { ...file, shot } : file
  return withFiles(draft, Object.fromEntries(lists.map(([name, value]) => [name, JSON.stringify(filesOf(value).map(learn))])))
}

/** What the record of a spot check holds in place of the texts of its lists. */
export function fileLists(items: CheckItem[], values: Values) {
  return Object.fromEntries(items.filter(holdsFiles).flatMap(({ name }) => values[name] ? [[name, filesOf(values[name])]] : []))
}

/** A maintenance record's spare parts. */
export function toGoodsList(lines: PartPickRow[] = []) {
  return lines.map(({ id, count, goods }) => ({ stock_id: id, number: count || 0, sale_price: goods?.selling_money || 0 }))
}

type Told = Pick<CheckedItem, 'label' | 'type' | 'is_exception'> & { value: unknown }

/** A value without what the backend may write anew: zeros behind a number, blanks around a text, the order of choices, what else is known of a file. */
function essence({ type, value }: Told) {
  if (isNull(value) || !isSubmitted({ type }))
    return ''
  if (type === 'num_ipt')
    return Number(value)
  const isFiles = holdsFiles({ type }) || type === 'sign'
  const parts = isFiles ? filesOf(value).map(({ url }) => url) : type === 'multi_selector' ? String(value).split(',') : [String(value).trim()]
  return parts.sort().join()
}

/** Items with nothing to tell may be missing in a record. What a value says of itself may be judged by another rule by now. */
function gist(items: Told[]) {
  const lines = items.map(item => ({ label: item.label, value: essence(item), isAbnormal: !isJudgedByValue(item) && item.is_exception === 1 }))
  return lines.filter(({ value, isAbnormal }) => value !== '' || isAbnormal).map(line => JSON.stringify(line)).sort().join()
}

/** A sheet knows a linked record by several names, of which a check record tells one. */
const nameOf = (names = '', told?: string) => names.split(' | ').find(name => name === told) ?? names

/** Whether a record, as lists tell of it, holds just what stands in the sheet. */
export function isRecorded({ fieldValueList, goodsList = [] }: SheetDraft, { ext_data = [], goods_record = [] }: Pick<InspectionRecord, 'ext_data' | 'goods_record'>) {
  const part = (code: string | undefined, count: unknown): Told => ({ label: code ?? '', type: 'num_ipt', value: Number(count) })
  const items = fieldValueList.map(({ label, type, selected, the_value, field_options }): Told => {
    const keys = isChoice({ type }) ? String(the_value ?? '').split(',') : undefined
    const value = type === 'association_object'
      ? nameOf((the_value as LinkedObject | undefined)?.label, ext_data.find(item => item.label === label)?.value)
      : keys?.map(key => optionOf({ field_options }, key)?.the_value).join() ?? the_value
    return { label, type, is_exception: selected === false ? 1 : 2, value }
  })
  return gist([...items, ...goodsList.map(({ goods, count }) => part(goods?.code, count))])
    === gist([...ext_data, ...goods_record.map(({ goods, number }) => part(goods?.code, number))])
}
