import { deviceOrderDetail } from '@/api/deviceOrder'
import type { Id } from '@/api/endpoint'
import type { FieldDefinition } from '@/types/common'
import { findFieldError } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import type { Problem } from '@/utils/validate'
import type { PartPickRow } from '../part/partLines'

/** Loads an order for the receipt form. The receipt has its own extension fields, which replace those of the order. */
export async function findReceipt(params: Id) {
  const answer = await deviceOrderDetail(params)
  return { ...answer, data: answer.data && { ...answer.data, fieldValueList: answer.data.finish_field_value_list } }
}

export function receiptProblem(values: Values, fields: FieldDefinition[]): Problem | undefined {
  const problem = findFieldError(fields, values)
  if (problem)
    return problem
  const uncounted = (values.goods_record as PartPickRow[]).filter(({ count }) => !(count > 0)).slice(-1)[0]
  if (uncounted)
    return { name: 'goods_record', msg: `备件${uncounted.goods?.name ?? ''}的数量必须大于0.01` }
}

/** Converts form values to request parameters. */
export function receiptRecord({ goods_record, finish_sign, ...values }: Values) {
  return {
    ...values,
    finish_sign: finish_sign[0]?.full_url || null,
    goods_list: (goods_record as PartPickRow[]).map(({ stock_id, count, goods }) => ({ stock_id, number: count, sale_price: goods?.selling_money })),
  }
}
