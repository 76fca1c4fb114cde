import dayjs from 'dayjs'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'

/** Fields that are only valid together. If the user edits one, the whole group is kept as entered. */
const fieldGroups = [
  ['customer_id', 'linkman_id', 'customer_contract_id'],
  ['customer_address_id', 'province_code', 'city_code', 'area_code', 'region_address', 'address', 'full_address', 'is_accurate', 'location'],
  ['linkman', 'phone'],
  ['role_id', 'data_fun', 'reportable_craft_ids'],
  ['team_id', 'resp_user_id'],
  ['big_category_id', 'small_category_id'],
  ['item_list', 'money', 'sale_total', 'sale_total_num'],
]

const isEmpty = (value: unknown) => Array.isArray(value) && !value.length

/** Returns a comparable string, because forms and records format the same value differently: "100" and "100.00". */
export function normalizeValue(value: unknown): string {
  return JSON.stringify(value ?? '', (_, rawValue) => {
    const part = typeof rawValue === 'string' && rawValue.startsWith('[') ? parseJson<any>(rawValue, rawValue) : rawValue
    if (typeof part === 'object')
      return isEmpty(part) ? '' : part?.url ?? part ?? ''
    return String(part)
      .replace(/^\d{13}$/, time => dayjs(Number(time)).format('YYYY-MM-DD HH:mm:ss.SSS').replace('.000', ''))
      .replace(/^(-?\d+)(?:\.0+|(\.\d*[1-9])0+)$/, '$1$2')
      .replace(/^([\d-]{10})(?: 00:00|( \d\d:\d\d))(?::00)?$/, '$1$2')
  })
}

export const isSame = (one: unknown, other: unknown) => normalizeValue(one) === normalizeValue(other)

/**
 * Returns the entries of a list of files, photos, tags or teams, also if it is JSON text. Returns undefined for lists
 * of other objects, such as goods lines, which aren't merged.
 */
function getMergeableEntries(value: unknown) {
  const list = parseJson<any>(value, undefined)
  return Array.isArray(list) && list.every(entry => typeof (entry?.url ?? entry) !== 'object') ? list : undefined
}

const includesEntry = (list: unknown[] = [], entry: unknown) => list.some(other => isSame(other, entry))

/**
 * Merges a list that both the user and a colleague have edited: applies the additions and removals of both. Other
 * values stay as edited. `knownVersions` has the versions that this form has loaded or already sent.
 */
function mergeLists(edited: unknown, latest: unknown, knownVersions: unknown[]) {
  const editedEntries = getMergeableEntries(edited)
  const [latestEntries, ...knownEntries] = [latest, ...knownVersions].map(value => getMergeableEntries(value || []))
  // Forms never send numbers as JSON text, so the user has typed something like "[1.0]".
  const isTyped = typeof edited === 'string' && editedEntries?.some(entry => typeof entry === 'number')
  if (!editedEntries || !latestEntries || isTyped)
    return edited
  const list = [
    ...editedEntries.filter(entry => includesEntry(latestEntries, entry) || !knownEntries.every(list => includesEntry(list, entry))),
    ...latestEntries.filter(entry => ![editedEntries, ...knownEntries].some(list => includesEntry(list, entry))),
  ]
  return typeof edited === 'string' ? JSON.stringify(list) : list
}

/**
 * Returns the edited values, but with the latest stored value for every field that the user hasn't touched, and with
 * merged lists if a colleague has edited them too. `original` has the values with which the form was opened, `latest`
 * those with which it would open now. `attempts` are earlier submissions, which may have been saved although no
 * response arrived: fields that were changed in one of them also count as touched.
 */
export function mergeWithLatest(edited: Values, original: Values, latest: Values, attempts: Values[] = []): Values {
  const isChangedByOthers = (key: string) => !isSame(latest[key], original[key])
  const isTouchedByUser = (key: string) => [edited, ...attempts].some(attempt => key in attempt && !isSame(attempt[key], original[key]))
  const ungrouped = Object.keys(edited).filter(key => !fieldGroups.flat().includes(key))
  const groups = [...fieldGroups, ...ungrouped.map(key => [key])]
  const untouched = groups.filter(keys => keys.some(key => key in edited) && !keys.some(isTouchedByUser))
  const outdated = untouched.flat().filter(isChangedByOthers)
  // Only a link to a deleted record has no value among the extension fields. Requests omit it, which keeps the link.
  const getLatestValue = (key: string) => latest[key] ?? (key.startsWith('e___') ? undefined : Array.isArray(edited[key]) ? [] : '')
  return {
    ...edited,
    ...Object.fromEntries(ungrouped
      .filter(key => isTouchedByUser(key) && isChangedByOthers(key))
      .map(key => [key, mergeLists(edited[key], latest[key], [original, ...attempts].map(values => values[key]))])),
    ...Object.fromEntries(outdated.map(key => [key, getLatestValue(key)])),
  }
}
