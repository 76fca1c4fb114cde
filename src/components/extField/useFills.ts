import { getAssociationDataDetail } from '@/api/common'
import type { FieldValue } from '@/types/common'
import { applyFill, sameLabelFill } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { isNull } from '@/utils/util'
import { enteredSoFar, isSame, put } from './useExtForm'
import type { Entry } from './useExtForm'

interface Props {
  values?: Values
  /** If false, fields for which the page's record has a value keep it. */
  isWatchChange: boolean
  fieldFillCustomer: boolean
  fieldFillGoods: boolean
  fieldFillContract: boolean
  fieldFillContractItme: boolean
  sameNameFill: boolean
}

/** Fills in fields from records that the user selects elsewhere on the page, such as the customer. */
export function useFills(props: Props) {
  function give(entry: Entry, source: string, value: unknown, asked = enteredSoFar()) {
    const { filled, taken, entered = 0 } = entry
    if (!props.isWatchChange && !isNull(props.values?.[entry.field.name]))
      return
    if (value !== undefined && !isSame(filled, { source, value })) {
      if (entered <= asked)
        put(entry, value)
      entry.filled = { source, value }
    }
    // The current value comes from the previously selected record, so restore that of the page.
    else if (value === undefined && filled?.source === source && isSame(entry.value, filled.value)) {
      put(entry, taken?.value ?? '')
    }
  }

  /** Fills in the fields from a record. Without a record, removes the values of the previous one from this source. */
  const fill = (entries: Entry[], record: Values | undefined | false, name: string, asked?: number) =>
    entries.forEach(entry => give(entry, name, record ? applyFill(entry.field, record, name) : undefined, asked))

  let chosen: { id: unknown, asked: number, fieldValueList: Promise<FieldValue[] | undefined> } | undefined

  /**
   * Loads the extension fields of the customer, which the page doesn't have. Called after every change on the page, but
   * only sends a request if the customer has changed.
   */
  async function fillFromCustomer(entries: Entry[], { customer_id: id, customer }: Values) {
    if (chosen?.id !== id)
      chosen = { id, asked: enteredSoFar(), fieldValueList: getAssociationDataDetail({ id, module: 'customer' }).then(({ data }) => data?.fieldValueList, () => undefined) }
    const question = chosen!
    const fieldValueList = await question.fieldValueList
    if (question !== chosen)
      return
    if (fieldValueList)
      fill(entries, { ...customer, fieldValueList }, 'customer', question.asked)
    else
      chosen = undefined
  }

  function fillAll(entries: Entry[]) {
    const { values = {} } = props
    const goods: Values | undefined = values.goods?.id ? values.goods : undefined
    fill(entries, props.fieldFillContract && values.customer_contract, 'customer_contract')
    fill(entries, props.fieldFillContractItme && values.customer_contract_item, 'customer_contract_item')
    fill(entries, props.fieldFillGoods && goods, 'goods')
    if (props.sameNameFill)
      entries.forEach(entry => give(entry, 'label', sameLabelFill(entry.field, goods?.fieldValueList)))
    if (props.fieldFillCustomer && values.customer_id && values.customer) {
      if (entries.length)
        fillFromCustomer(entries, values)
    }
    else {
      chosen = undefined
      fill(entries, undefined, 'customer')
    }
  }

  return { fill, fillAll }
}
