import { getAssociationDataDetail } from '@/api/common'
import type { FieldValue } from '@/types/common'
import { getFillValue, getLinkedRecord, getValueBySameLabel } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { isNull } from '@/utils/util'
import { getEditCount, isEqual, setFieldValue } from './useExtensionFields'
import type { FieldState } from './useExtensionFields'

interface Props {
  values?: Values
  /** If false, only fills in fields that have no value in `values`. */
  isWatchChange: boolean
  fieldFillCustomer: boolean
  fieldFillGoods: boolean
  fieldFillContract: boolean
  fieldFillContractItme: boolean
  sameNameFill: boolean
}

/** Fills in fields from records that the user selects on the page, such as the customer. */
export function useAutofill(props: Props) {
  /** `storedCopy` is the value that the field would copy from the linked record of the page's values. */
  function fillField(entry: FieldState, source: string, value: unknown, editsBefore = getEditCount(), storedCopy?: unknown) {
    const { lastFill, lastFromPage, lastEdit = 0 } = entry
    // The value would only be the name of a linked record. Without its ID, the link would be deleted.
    if (entry.field.type === 'association_object')
      return
    if (!props.isWatchChange && !isNull(props.values?.[entry.field.name]))
      return
    if (value !== undefined && !isEqual(lastFill, { source, value })) {
      if (lastEdit <= editsBefore)
        setFieldValue(entry, value)
      // Also if the user has edited the field. Otherwise, the next change on the page would overwrite the input.
      entry.lastFill = { source, value }
    }
    else if (value === undefined && !lastEdit) {
      const copy = lastFill?.source === source ? lastFill.value : storedCopy
      // The field still has the value of the previous record. Restore the value of the page, unless it is a copy, too.
      if (copy !== undefined && isEqual(entry.value, copy))
        setFieldValue(entry, isEqual(lastFromPage?.value, storedCopy) ? '' : lastFromPage?.value ?? '')
    }
  }

  /**
   * Fills in the fields from a selected record. `source` is its kind, such as "customer", or the name of the field that
   * links it. If there is no value to copy, restores the page's value, unless the user has edited the field since.
   */
  function fillFromRecord(entries: FieldState[], record: Values | undefined | false, source: string, editsBefore?: number) {
    const storedLink = getLinkedRecord(props.values, source)
    const getValue = ({ field }: FieldState, from: Values | undefined | null | false) =>
      from ? getFillValue(field, from, source) : undefined
    entries.forEach(entry => fillField(entry, source, getValue(entry, record), editsBefore, getValue(entry, storedLink)))
  }

  let customerRequest: { id: unknown, editsBefore: number, fieldValueList: Promise<FieldValue[] | undefined> } | undefined

  /**
   * Fills in the fields from the customer. Loads the customer's extension fields first, because `values.customer`
   * doesn't include them. Called after every change on the page, but only sends a request if the customer has changed
   * or the last request has failed.
   */
  async function fillFromCustomer(entries: FieldState[], { customer_id: id, customer }: Values) {
    if (customerRequest?.id !== id) {
      // Don't keep the values of the previous customer until the response arrives.
      fillFromRecord(entries, undefined, 'customer')
      customerRequest = {
        id,
        editsBefore: getEditCount(),
        fieldValueList: getAssociationDataDetail({ id, module: 'customer' }).then(({ data }) => data?.fieldValueList, () => undefined),
      }
    }
    const request = customerRequest!
    const fieldValueList = await request.fieldValueList
    if (request !== customerRequest)
      return
    if (fieldValueList)
      fillFromRecord(entries, { ...customer, fieldValueList }, 'customer', request.editsBefore)
    else
      customerRequest = undefined
  }

  function fillAll(entries: FieldState[]) {
    const { values = {} } = props
    const goods: Values | undefined = values.goods?.id ? values.goods : undefined
    fillFromRecord(entries, props.fieldFillContract && values.customer_contract, 'customer_contract')
    fillFromRecord(entries, props.fieldFillContractItme && values.customer_contract_item, 'customer_contract_item')
    fillFromRecord(entries, props.fieldFillGoods && goods, 'goods')
    if (props.sameNameFill)
      entries.forEach(entry => fillField(entry, 'label', getValueBySameLabel(entry.field, goods?.fieldValueList)))
    if (props.fieldFillCustomer && values.customer_id && values.customer) {
      if (entries.length)
        fillFromCustomer(entries, values)
    }
    else {
      customerRequest = undefined
      fillFromRecord(entries, undefined, 'customer')
    }
  }

  return { fillFromRecord, fillAll }
}
