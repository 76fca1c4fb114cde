import type { FieldCell } from '@/components/extField/display'
import { Enums } from '@/enums'
import type { ExtField, FieldDefinition } from '@/types/common'
import type { Numeric } from '@/utils/decimal'
import { loadAssociationAttrData, lookUp, prepare } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'
import { parseJson } from '@/utils/json'
import { parseFloatBySystem } from '@/utils/number'
import { isNull } from '@/utils/util'
import { invalidFormula } from './formulaFields'
import type { GoodsLine } from './goodsLines'

/** Label and value of a row on the card of a goods line. Progress is shown as [percent, done, total]. */
type LineFact = [label: string, value: string | (number | string)[]]

export const amount = (value: Numeric) => parseFloatBySystem(value, 8)
const money = (value: Numeric) => `${amount(value)}元`
/** 0 means that the backend couldn't calculate the amount. */
const computed = (value: number) => value ? money(value) : invalidFormula
const orNone = (text?: string) => text || Enums.EMPTY_TEXT

export function lineFacts(line: GoodsLine, hasProgress = false): LineFact[] {
  const { goods, num } = line
  const unit = goods?.unit?.name ?? ''
  const progress = (percent = 0, done?: number) => [percent, amount(done), amount(num)]
  return [
    ['编号/规格', `${orNone(goods?.code)}/${orNone(goods?.standard)}`],
    ['单价', isNull(line.unit_price) ? Enums.EMPTY_TEXT : money(line.unit_price) + (unit && `/${unit}`)],
    ['销售数量', `${amount(num)}${unit}`],
    ['类别', orNone(goods?.category_path_names)],
    ['金额', computed(line.money)],
    ...(hasProgress
      ? [
        ['投产进度', progress(line.progress, line.put_into_produce_num)],
        ['出库进度', progress(line.stock_out_progress, line.stock_out_num)],
        ['采购进度', progress(line.purchase_progress, line.purchase_num)],
      ] satisfies LineFact[]
      : []),
    ['折扣', `${line.discount}折`],
    ['优惠金额', money(line.discount_money)],
    ['折后金额', computed(line.after_discount_money)],
  ]
}

/** Returns the value that the field's autofill rule refers to. */
function filled({ auto_fill_rule }: ExtField, line: Values) {
  const { obj = '', field } = parseJson<{ obj?: string, field?: { key: string } }>(auto_fill_rule, {})
  return field && lookUp(line[obj], field.key)
}

/** Returns the extension fields of a goods line and of its goods, with their values. */
export function lineCells(line: GoodsLine, fields: FieldDefinition[]): FieldCell[] {
  const goods = (line.goods ?? {}) as Values
  const prepared = prepare(fields, 'detail')
  const own = loadAssociationAttrData(prepared, { ...line, fieldValueList: [...line.fieldValueList ?? [], ...goods.fieldValueList ?? []] } as Values)
  return prepared.map((field) => {
    const { name } = field
    const value = [line.goodsFields?.[name], lookUp(goods, name), own[name], filled(field, line)].find(value => !isNull(value))
    // Convert numbers to text, because 0 would be shown as empty.
    return { field, value: typeof value === 'number' ? String(value) : value, isAbnormal: false }
  })
}
