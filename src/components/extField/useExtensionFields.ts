import { computed, reactive, shallowReactive, shallowRef, toRefs, watch } from 'vue'
import { getAssociationDataDetail } from '@/api/common'
import { useFormRecord } from '@/behaviors/useForm'
import type { CheckItem, ExtField, FieldDefinition } from '@/types/common'
import { getEditorValue, getLinkedValue, isNormalValue, isStillNormal, prepareAssociation } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'

/** State of one field. Each field has its own reactive object, so that a keystroke only renders this field again. */
export interface FieldState {
  field: ExtField
  /** Definition that belongs to the page. The form sets its `selected` property to the result of the check. */
  item: CheckItem
  /** Current value of the editor, which the form submits. */
  value: any
  /**
   * Value that the page or a linked record has set last. Upload fields get this instead of `value`, so that they don't
   * get their own changes back during uploads.
   */
  externalValue: any
  /**
   * Key of the editor component. Incremented to replace an editor that would otherwise keep its content when the value
   * is cleared or another record is shown.
   */
  editorKey: number
  /** Result of the check: whether the value is normal. */
  selected: boolean
  /** Value of `selected` in the page's definition before the form has changed it. */
  initialResult?: boolean
  /** Latest value and result from the page. They only replace the user's input when they change. */
  lastFromPage?: { value: unknown, selected: unknown }
  /** Value that was last filled in from another record, and the source, such as "customer". */
  lastFill?: { source: string, value: unknown }
  /** Number of the user's last edit of this field, see `getEditCount`. */
  lastEdit?: number
}

interface Props {
  items: FieldDefinition[]
  /** All fields of the page. Can be empty if the field that links a record is in `items`. */
  allItem: FieldDefinition[]
  values?: Values
  /** Whether the fields are items of a check sheet, which have a result. */
  showSwitch?: boolean
}

interface Events {
  /** Called when values from the page have been applied. */
  onValuesApplied?: (entries: FieldState[]) => void
  /**
   * Called with undefined when the user has selected another linked record, and with this record when it has been
   * loaded. `name` is the field that links it. `editsBefore` is the edit count before the request, so that later input
   * isn't overwritten.
   */
  onRecordLinked?: (entries: FieldState[], record: Values | undefined, name: string, editsBefore: number) => void
  onResultChange: (item: CheckItem) => void
}

/** Converts numbers to texts, because the same option can have a number or a text as its key. */
const toComparable = (value: unknown) => JSON.stringify(value, (_, part) => typeof part === 'number' ? String(part) : part)
export const isEqual = (a: unknown, b: unknown) => toComparable(a) === toComparable(b)

/** Whether the editor ignores an empty value and keeps its content. */
const ignoresEmptyValue = ({ field: { type } }: FieldState) => ['date', 'datetime', 'file', 'shot', 'sign'].includes(type)

let editCount = 0

/**
 * Returns the number of edits in all forms. Call it before a request, so that the response doesn't overwrite fields
 * that the user has edited in the meantime.
 */
export const getEditCount = () => editCount

/** Replaces the value of a field and of its editor. */
export function setFieldValue(entry: FieldState, value: unknown, isOtherRecord = false) {
  entry.value = entry.externalValue = value
  entry.lastFill = entry.lastEdit = undefined
  if (ignoresEmptyValue(entry) && (isOtherRecord || value === ''))
    entry.editorKey++
}

/** Returns the props, with the record of the surrounding form as the default for `values`. */
export function withFormRecord<P extends { values?: Values }>(props: P) {
  const record = useFormRecord()
  return reactive({ ...toRefs(props), values: computed(() => props.values ?? record()) }) as unknown as P
}

/**
 * State of the extension fields in a form. Applies values from the page, loads linked records, and determines the
 * results of check items.
 */
export function useExtensionFields(props: Props, events: Events) {
  const entries = shallowRef<FieldState[]>([])

  function updateEntry(item: CheckItem, existing?: FieldState): FieldState {
    const field = prepareAssociation(item)
    const initialResult = item.selected
    if (existing?.field.type !== field.type) {
      return shallowReactive({
        field,
        item,
        initialResult,
        value: '',
        externalValue: '',
        editorKey: existing ? existing.editorKey + 1 : 0,
        selected: initialResult ?? true,
      })
    }
    // When a check sheet loads more items, the page may also replace the existing ones, which resets their results.
    // Restore the results.
    if (item !== existing.item && initialResult !== undefined && initialResult === existing.initialResult)
      item.selected = isStillNormal(item, existing.value, existing.selected)
    return Object.assign(existing, {
      field,
      item,
      initialResult: item === existing.item ? existing.initialResult : initialResult,
      selected: item.selected ?? existing.selected,
    })
  }

  function setResult(entry: FieldState, selected: boolean) {
    entry.selected = entry.item.selected = selected
  }

  function applyValues(entry: FieldState, values: Values, isOtherRecord: boolean) {
    const { field, lastFromPage } = entry
    const value = getEditorValue(field, values)
    const savedResult = props.showSwitch && values.fieldValueList?.find(({ name }: CheckItem) => name === field.name)?.selected
    entry.lastFromPage = { value, selected: savedResult }
    // Date, file and signature fields keep their value if the page clears it, unless it switches to another record.
    if (isOtherRecord || (!isEqual(value, lastFromPage?.value) && !(value === '' && ignoresEmptyValue(entry))))
      setFieldValue(entry, value, isOtherRecord)
    if (typeof savedResult === 'boolean' && savedResult !== lastFromPage?.selected)
      setResult(entry, isStillNormal(entry.item, entry.value, savedResult))
  }

  let recordId: unknown

  function applyAllValues() {
    const { values = {} } = props
    // An unsaved record gets its ID when it is saved. It is still the same record.
    const isOtherRecord = Boolean(recordId) && values.id !== recordId
    recordId = values.id
    entries.value.forEach(entry => applyValues(entry, values, isOtherRecord))
    events.onValuesApplied?.(entries.value)
  }

  watch(() => [...props.items], (items) => {
    const existing = new Map(entries.value.map(entry => [entry.field.name, entry]))
    entries.value = items.map(item => updateEntry(item, existing.get(item.name)))
    applyAllValues()
  }, { immediate: true })

  // Deep, because pages may also change the values in place.
  watch(() => props.values, applyAllValues, { deep: true })

  const lastLinkedIds = new Map<string, unknown>()

  /** Loads a linked record and shows its values in the fields that depend on it. */
  async function loadAssociationAttribute({ name, value: id }: { name: string, value: unknown }, previousId?: unknown) {
    lastLinkedIds.set(name, id)
    const editsBefore = getEditCount()
    const getAttributeEntries = () => entries.value.filter(({ field }) => field.attrData?.name === name)
    // Clear the fields first, so that they don't show the previous record until the response arrives. Keep them if it is
    // the same record, because the request may fail.
    if (String(id) !== String(previousId)) {
      getAttributeEntries().forEach(entry => setFieldValue(entry, ''))
      events.onRecordLinked?.(entries.value, undefined, name, editsBefore)
    }
    const linkField = (props.allItem.length ? props.allItem : props.items).find(item => item.name === name)
    const { module = '' } = parseJson<{ module?: string }>(linkField?.data, {})
    const response = await getAssociationDataDetail({ id, module }).catch(() => undefined)
    // The user may have selected another record in the meantime.
    if (!response?.data || lastLinkedIds.get(name) !== id)
      return
    getAttributeEntries().forEach(entry => setFieldValue(entry, getLinkedValue(entry.field, response.data)))
    events.onRecordLinked?.(entries.value, response.data, name, editsBefore)
  }

  function changeResult(entry: FieldState, selected: boolean) {
    setResult(entry, selected)
    events.onResultChange(entry.item)
  }

  /** Applies the user's input, and updates the result and the linked record. */
  function changeValue(entry: FieldState, value: any) {
    const previousId = entry.value?.id
    entry.value = value
    entry.lastEdit = ++editCount
    const isNormal = props.showSwitch ? isNormalValue(entry.item, value) : undefined
    if (isNormal !== undefined)
      changeResult(entry, isNormal)
    if (entry.field.type === 'association_object')
      loadAssociationAttribute({ name: entry.field.name, value: value.id }, previousId)
  }

  return { entries, changeValue, changeResult, loadAssociationAttribute }
}
