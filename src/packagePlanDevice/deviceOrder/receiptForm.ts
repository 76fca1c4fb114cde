import { deviceOrderDetail } from '@/api/deviceOrder'
import type { Id } from '@/api/endpoint'
import type { FieldDefinition } from '@/types/common'
import { findFieldError } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import type { Problem } from '@/utils/validate'
import type { PartPickRow } from '../part/partLines'

/** Loads an order for the receipt form. The receipt has its own extension fields, which replace those of the order. */
export async function loadReceipt(params: Id) {
  const response = await deviceOrderDetail(params)
  return { ...response, data: response.data && { ...response.data, fieldValueList: response.data.finish_field_value_list } }
}

export function checkReceipt(values: Values, fields: FieldDefinition[]): Problem | undefined {
  const problem = findFieldError(fields, values)
  if (problem)
    return problem
  const partWithoutCount = (values.goods_record as PartPickRow[]).filter(({ count }) => !(count > 0)).slice(-1)[0]
  if (partWithoutCount)
    return { name: 'goods_record', msg: `备件${partWithoutCount.goods?.name ?? ''}的数量必须大于0.01` }
}

/** Converts form values to request parameters. */
export function toReceiptRequest({ goods_record, finish_sign, ...values }: Values) {
  return {
    ...values,
    finish_sign: finish_sign[0]?.full_url || null,
    goods_list: (goods_record as PartPickRow[]).map(({ stock_id, count, goods }) => ({
      stock_id,
      number: count,
      sale_price: goods?.selling_money,
    })),
  }
}
