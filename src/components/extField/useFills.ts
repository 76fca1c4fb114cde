import { getAssociationDataDetail } from '@/api/common'
import { applyFill, sameLabelFill } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { isNull } from '@/utils/util'
import { isSame, put } from './useExtForm'
import type { Entry } from './useExtForm'

interface Props {
  values?: Values
  /** A fill replaces what the page's record already has. */
  isWatchChange: boolean
  fieldFillCustomer: boolean
  fieldFillGoods: boolean
  fieldFillContract: boolean
  fieldFillContractItme: boolean
  sameNameFill: boolean
}

/** Fields that take their value from a record that is chosen elsewhere on the page. */
export function useFills(props: Props) {
  function give(entry: Entry, value: unknown) {
    const isHeld = !props.isWatchChange && !isNull(props.values?.[entry.field.name])
    if (value === undefined || isHeld || isSame(value, entry.filled))
      return
    put(entry, value)
    entry.filled = value
  }

  const fill = (entries: Entry[], source: Values, name: string) =>
    entries.forEach(entry => give(entry, applyFill(entry.field, source, name)))

  let lastCustomer: unknown

  /** The page knows its customer by name only. */
  async function fillFromCustomer(entries: Entry[], { customer_id: id, customer }: Values) {
    lastCustomer = id
    const answer = await getAssociationDataDetail({ id, module: 'customer' }).catch(() => undefined)
    const fieldValueList = answer?.data?.fieldValueList
    if (fieldValueList && lastCustomer === id)
      fill(entries, { ...customer, fieldValueList }, 'customer')
  }

  function fillAll(entries: Entry[]) {
    const { values = {} } = props
    const { customer_contract, customer_contract_item, goods, customer_id, customer } = values
    if (!entries.length)
      return
    if (props.fieldFillContract && customer_contract)
      fill(entries, customer_contract, 'customer_contract')
    if (props.fieldFillContractItme && customer_contract_item)
      fill(entries, customer_contract_item, 'customer_contract_item')
    if (props.fieldFillGoods && goods?.id)
      fill(entries, goods, 'goods')
    if (props.sameNameFill && goods?.id)
      entries.forEach(entry => give(entry, sameLabelFill(entry.field, goods.fieldValueList)))
    if (props.fieldFillCustomer && customer_id && customer)
      fillFromCustomer(entries, values)
  }

  return { fill, fillAll }
}
