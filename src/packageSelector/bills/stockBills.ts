import type { Key } from '@/components/selector/selectorTypes'
import { joinNonEmpty } from '@/components/selector/recordLines'
import { Enums } from '@/enums'

const { PRODUCE_BILL, OUTSOURCE_PRODUCE_BILL } = Enums.PRODUCE_STOCK_IN_TYPE

/** Whether a production order is outsourced. `type` can be a string, because some openers read it from a URL. */
export const isOutsourced = (type: unknown) => Number(type) === OUTSOURCE_PRODUCE_BILL.v

/** Returns the ID of a production order under the key for its type. Returns an empty object for unknown types. */
export function getBillParam(type: unknown, id: Key): { produce_bill_id?: Key, outsource_produce_bill_id?: Key } {
  if (isOutsourced(type))
    return { outsource_produce_bill_id: id }
  return Number(type) === PRODUCE_BILL.v ? { produce_bill_id: id } : {}
}

export function getContractText({ customer_contract }: Record<string, any>) {
  return joinNonEmpty([customer_contract?.code, customer_contract?.create_user?.real_name])
}
