import { computed, reactive, shallowReactive, shallowRef, toRefs, watch } from 'vue'
import { getAssociationDataDetail } from '@/api/common'
import { useFormRecord } from '@/behaviors/useForm'
import type { CheckItem, ExtField, FieldDefinition } from '@/types/common'
import { attributeValue, judge, judgeAgain, prepareAssociation, readValue } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'

/** One field of a form. Each holds its own state, so that a keystroke redraws one field only. */
export interface Entry {
  field: ExtField
  /** The page's own definition, which is told whether the value is normal. */
  item: CheckItem
  /** What the editor holds and the form submits. */
  value: any
  /** What the editor was last given: upload fields hold files that are still on their way. */
  given: any
  /** Counts up when an editor that cannot be emptied has to give way to a new one. */
  editor: number
  selected: boolean
  /** The result that the page's definition came with. */
  told?: boolean
  /** What the page last had for the field: only what it changes replaces what was entered meanwhile. */
  taken?: { value: unknown, selected: unknown }
  /** What another record last put here, and which kind of record it was. */
  filled?: { source: string, value: unknown }
  /** The count at which a person last changed the value. */
  entered?: number
}

interface Props {
  items: FieldDefinition[]
  /** Where the fields that link to other records are looked for, if not among `items`. */
  allItem: FieldDefinition[]
  values?: Values
  showSwitch?: boolean
}

interface Events {
  /** The page's values have been taken in. */
  taken?: (entries: Entry[]) => void
  linked?: (entries: Entry[], record: Values, name: string, asked: number) => void
  judged: (item: CheckItem) => void
}

export const isSame = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** Their editors leave a choice standing when they are handed nothing. */
const keepsChoice = ({ field: { type } }: Entry) => ['date', 'datetime', 'file', 'shot', 'sign'].includes(type)

let count = 0

/** How much has been entered so far: whoever asks for a record then leaves alone what is entered before its answer. */
export const enteredSoFar = () => count

/** Replaces what a field shows and submits. */
export function put(entry: Entry, value: unknown, isNewRecord = false) {
  entry.value = entry.given = value
  entry.filled = entry.entered = undefined
  if (keepsChoice(entry) && (isNewRecord || value === ''))
    entry.editor++
}

/** A form's properties. Those that bring no `values` of their own get the record of the form around them. */
export function withRecord<P extends { values?: Values }>(props: P) {
  const record = useFormRecord()
  return reactive({ ...toRefs(props), values: computed(() => props.values ?? record()) }) as unknown as P
}

/** What the forms for extension fields do alike: take values in, link records, judge what is entered. */
export function useExtForm(props: Props, events: Events) {
  const entries = shallowRef<Entry[]>([])

  function entryOf(item: CheckItem, held?: Entry): Entry {
    const field = prepareAssociation(item)
    const told = item.selected
    if (held?.field.type !== field.type)
      return shallowReactive({ field, item, told, value: '', given: '', editor: 0, selected: told ?? true })
    // A sheet that grows may bring its known items anew, as they were before anything was entered.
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
    // A new record that has just been stored is still the same.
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

  // Pages may write into the values that they have handed over.
  watch(() => props.values, takeAll, { deep: true })

  const lastLinked = new Map<string, unknown>()

  /** Shows what the attributes of a newly linked record say. */
  async function loadAssociationAttribute({ name, value: id }: { name: string, value: unknown }) {
    lastLinked.set(name, id)
    const asked = enteredSoFar()
    const attributes = () => entries.value.filter(({ field }) => field.attrData?.name === name)
    // Nobody shall take the former record's data for the new one's, however long the answer takes.
    attributes().forEach(entry => put(entry, ''))
    const object = (props.allItem.length ? props.allItem : props.items).find(item => item.name === name)
    const { module = '' } = parseJson<{ module?: string }>(object?.data, {})
    const answer = await getAssociationDataDetail({ id, module }).catch(() => undefined)
    // Another record may have been chosen meanwhile.
    if (!answer?.data || lastLinked.get(name) !== id)
      return
    attributes().forEach(entry => put(entry, attributeValue(entry.field, answer.data)))
    events.linked?.(entries.value, answer.data, name, asked)
  }

  function judged(entry: Entry, selected: boolean) {
    setResult(entry, selected)
    events.judged(entry.item)
  }

  /** Takes over what a person entered. */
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
