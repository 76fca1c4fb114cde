import type { FieldCell } from '@/components/extField/display'
import { Enums } from '@/enums'
import type { ExtField, FieldDefinition } from '@/types/common'
import type { Numeric } from '@/utils/decimal'
import { getAttributeSource, getAttributeValue, getFieldValue, prepareAssociations } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { parseFloatBySystem } from '@/utils/number'
import { isNull } from '@/utils/util'
import { invalidFormula } from './formulaFields'
import type { GoodsLine } from './goodsLines'

/** Label and value of a row on the card of a goods line. Progress is shown as [percent, done, total]. */
type LineRow = [label: string, value: string | (number | string)[]]

export const formatAmount = (value: Numeric) => parseFloatBySystem(value, 8)
const formatPrice = (value: Numeric) => `${formatAmount(value)}元`
/** An amount of 0 usually means that the backend couldn't calculate it, or hasn't yet. */
const formatComputed = (value: number) => value ? formatPrice(value) : invalidFormula
const textOrNone = (text?: string) => text || Enums.EMPTY_TEXT

export function getLineRows(line: GoodsLine, hasProgress = false): LineRow[] {
  const { goods, num } = line
  const unit = goods?.unit?.name ?? ''
  const toProgress = (percent = 0, done?: number) => [percent, formatAmount(done), formatAmount(num)]
  return [
    ['编号/规格', `${textOrNone(goods?.code)}/${textOrNone(goods?.standard)}`],
    ['单价', isNull(line.unit_price) ? Enums.EMPTY_TEXT : formatPrice(line.unit_price) + (unit && `/${unit}`)],
    ['销售数量', `${formatAmount(num)}${unit}`],
    ['类别', textOrNone(goods?.category_path_names)],
    ['金额', formatComputed(line.money)],
    ...(hasProgress
      ? [
        ['投产进度', toProgress(line.progress, line.put_into_produce_num)],
        ['出库进度', toProgress(line.stock_out_progress, line.stock_out_num)],
        ['采购进度', toProgress(line.purchase_progress, line.purchase_num)],
      ] satisfies LineRow[]
      : []),
    ['折扣', `${line.discount}折`],
    ['优惠金额', formatPrice(line.discount_money)],
    ['折后金额', formatComputed(line.after_discount_money)],
  ]
}

/** Returns the value that the field's autofill rule refers to. */
function getAutofillValue({ auto_fill_rule }: ExtField, line: Values) {
  const { obj = '', field } = parseJson<{ obj?: string, field?: { key: string | number } }>(auto_fill_rule, {})
  return field && getFieldValue(line[obj], field.key)
}

/** Returns the extension fields of a goods line and of its goods, with their values. */
export function getFieldCells(line: GoodsLine, fields: FieldDefinition[]): FieldCell[] {
  const goods = (line.goods ?? {}) as Values
  const lineValues: Values = { ...line, fieldValueList: [...line.fieldValueList ?? [], ...goods.fieldValueList ?? []] }
  return prepareAssociations(fields, 'detail').map((field) => {
    const { name, attrData } = field
    const source = attrData && getAttributeSource(attrData, lineValues)
    const lineValue = source ? getAttributeValue(attrData!, source) : lineValues[name]
    const value = [line.goodsFields?.[name], getFieldValue(goods, name), lineValue, getAutofillValue(field, line)]
      .find(value => !isNull(value))
    // Convert numbers to text, because 0 would be shown as empty.
    return { field, value: typeof value === 'number' ? String(value) : value, isAbnormal: false }
  })
}
