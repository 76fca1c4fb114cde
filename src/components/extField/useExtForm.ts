import { computed, reactive, shallowReactive, shallowRef, toRefs, watch } from 'vue'
import { getAssociationDataDetail } from '@/api/common'
import { useFormRecord } from '@/behaviors/useForm'
import type { CheckItem, ExtField, FieldDefinition } from '@/types/common'
import { attributeValue, judge, judgeAgain, prepareAssociation, readValue } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'

/** State of one field. Each field has its own reactive object, so that a keystroke only renders this field again. */
export interface Entry {
  field: ExtField
  /** Definition that belongs to the page. The form sets its `selected` property to the result of the check. */
  item: CheckItem
  /** Current value of the editor, which the form submits. */
  value: any
  /**
   * Value that the page or a linked record has set last. Upload fields get this instead of `value`, so that they don't
   * get their own changes back during uploads.
   */
  given: any
  /** Key of the editor component. It is incremented to replace an editor that would ignore an empty value. */
  editor: number
  selected: boolean
  /** Value of `selected` in the page's definition before the form has changed it. */
  told?: boolean
  /** Value and result that the page has provided last. They only replace the user's input when they change. */
  taken?: { value: unknown, selected: unknown }
  /** Value that was last filled in from another record, and the source, such as "customer". */
  filled?: { source: string, value: unknown }
  /** Number of the user's last edit of this field, see `enteredSoFar`. */
  entered?: number
}

interface Props {
  items: FieldDefinition[]
  /** Fields to search for the one that links a record. If empty, `items` are searched. */
  allItem: FieldDefinition[]
  values?: Values
  showSwitch?: boolean
}

interface Events {
  /** Called when values from the page have been applied. */
  taken?: (entries: Entry[]) => void
  linked?: (entries: Entry[], record: Values, name: string, asked: number) => void
  judged: (item: CheckItem) => void
}

export const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** Whether the editor ignores an empty value and keeps its content. */
const keepsChoice = ({ field: { type } }: Entry) => ['date', 'datetime', 'file', 'shot', 'sign'].includes(type)

let count = 0

/**
 * Returns the number of edits in all forms. Call it before a request, so that the response doesn't overwrite fields
 * that the user has edited in the meantime.
 */
export const enteredSoFar = () => count

/** Replaces the value of a field and of its editor. */
export function put(entry: Entry, value: unknown, isNewRecord = false) {
  entry.value = entry.given = value
  entry.filled = entry.entered = undefined
  if (keepsChoice(entry) && (isNewRecord || value === ''))
    entry.editor++
}

/** Returns the props, with the record of the surrounding form as the default for `values`. */
export function withRecord<P extends { values?: Values }>(props: P) {
  const record = useFormRecord()
  return reactive({ ...toRefs(props), values: computed(() => props.values ?? record()) }) as unknown as P
}

/**
 * State of the extension fields in a form. Applies values from the page, loads linked records, and determines the
 * results of check items.
 */
export function useExtForm(props: Props, events: Events) {
  const entries = shallowRef<Entry[]>([])

  function entryOf(item: CheckItem, held?: Entry): Entry {
    const field = prepareAssociation(item)
    const told = item.selected
    if (held?.field.type !== field.type)
      return shallowReactive({ field, item, told, value: '', given: '', editor: 0, selected: told ?? true })
    // When a check sheet loads more items, the page may also replace the existing ones, which resets their results.
    // Restore the results.
    if (item !== held.item && told !== undefined && told === held.told)
      item.selected = judgeAgain(item, held.value, held.selected)
    return Object.assign(held, { field, item, told: item === held.item ? held.told : told, selected: item.selected ?? held.selected })
  }

  function setResult(entry: Entry, selected: boolean) {
    entry.selected = entry.item.selected = selected
  }

  function take(entry: Entry, values: Values, isNewRecord: boolean) {
    const { field, taken } = entry
    const value = readValue(field, values)
    const saved = props.showSwitch && values.fieldValueList?.find(({ name }: CheckItem) => name === field.name)?.selected
    entry.taken = { value, selected: saved }
    if (isNewRecord || (!isSame(value, taken?.value) && !(value === '' && keepsChoice(entry))))
      put(entry, value, isNewRecord)
    if (typeof saved === 'boolean' && saved !== taken?.selected)
      setResult(entry, judgeAgain(entry.item, entry.value, saved))
  }

  let recordId: unknown

  function takeAll() {
    const { values = {} } = props
    // A new record gets its ID when it is saved, but is still the same record.
    const isNewRecord = Boolean(recordId) && values.id !== recordId
    recordId = values.id
    entries.value.forEach(entry => take(entry, values, isNewRecord))
    events.taken?.(entries.value)
  }

  watch(() => [...props.items], (items) => {
    const held = new Map(entries.value.map(entry => [entry.field.name, entry]))
    entries.value = items.map(item => entryOf(item, held.get(item.name)))
    takeAll()
  }, { immediate: true })

  // Deep, because pages may also change the values in place.
  watch(() => props.values, takeAll, { deep: true })

  const lastLinked = new Map<string, unknown>()

  /** Loads a linked record and shows its values in the fields that depend on it. */
  async function loadAssociationAttribute({ name, value: id }: { name: string, value: unknown }) {
    lastLinked.set(name, id)
    const asked = enteredSoFar()
    const attributes = () => entries.value.filter(({ field }) => field.attrData?.name === name)
    // Clear the fields first, so that they don't show the previous record until the response arrives.
    attributes().forEach(entry => put(entry, ''))
    const object = (props.allItem.length ? props.allItem : props.items).find(item => item.name === name)
    const { module = '' } = parseJson<{ module?: string }>(object?.data, {})
    const answer = await getAssociationDataDetail({ id, module }).catch(() => undefined)
    // The user may have selected another record in the meantime.
    if (!answer?.data || lastLinked.get(name) !== id)
      return
    attributes().forEach(entry => put(entry, attributeValue(entry.field, answer.data)))
    events.linked?.(entries.value, answer.data, name, asked)
  }

  function judged(entry: Entry, selected: boolean) {
    setResult(entry, selected)
    events.judged(entry.item)
  }

  /** Applies the user's input, and updates the result and the linked record. */
  function enter(entry: Entry, value: any) {
    entry.value = value
    entry.entered = ++count
    const isNormal = props.showSwitch ? judge(entry.item, value) : undefined
    if (isNormal !== undefined)
      judged(entry, isNormal)
    if (entry.field.type === 'association_object')
      loadAssociationAttribute({ name: entry.field.name, value: value.id })
  }

  return { entries, enter, judged, loadAssociationAttribute }
}
