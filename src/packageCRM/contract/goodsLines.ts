import type { FieldDefinition, FieldType, FieldValue, FileRecord } from '@/types/common'
import type { ContractItem } from '@/types/crm'
import type { Goods } from '@/types/goods'
import { multiply, wholePercent } from '@/utils/decimal'
import { isChoice } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'

/** A goods line as the pages show and send it: the values of its extension fields stand under the fields' names. */
export interface GoodsLine extends Omit<ContractItem, 'unit_price' | 'num'> {
  title: string
  /** Empty where somebody has emptied it, which is not the same as 0. */
  unit_price: number | ''
  num: number | ''
  /** What the line costs before its discount. */
  amountPrice: number
  /** The backend has not been asked for the line's price, or has not answered. */
  isUnpriced?: boolean
  /** The backend could not price the line: a contract must not be saved with it before somebody has changed it. */
  invalid?: boolean
  /** What the chosen options of the line's own fields say. */
  goodsFields?: Record<string, string>
  avatars?: string[]
  attachments?: FileRecord[]
  /** Percentages of the quantity that have been produced, taken from the stock and purchased. */
  progress?: number
  stock_out_progress?: number
  purchase_progress?: number
  [extensionField: `e___${string}`]: any
}

type Use = 'edit' | 'contractDetail' | 'contractAudit' | 'quotationDetail'

const textOf = ({ the_value }: FieldValue) => the_value
const keyOf = (row: FieldValue) => isChoice(row.field) ? row.the_key : row.the_value

interface Profile {
  goodsValue: typeof keyOf
  ownValue: typeof keyOf
  hasProgress?: boolean
  hasAttachments?: boolean
}

const profiles: Record<Use, Profile> = {
  edit: { goodsValue: keyOf, ownValue: keyOf },
  contractDetail: { goodsValue: keyOf, ownValue: textOf, hasProgress: true, hasAttachments: true },
  contractAudit: { goodsValue: keyOf, ownValue: textOf, hasProgress: true },
  quotationDetail: { goodsValue: textOf, ownValue: textOf, hasAttachments: true },
}

function byName<T>(rows: FieldValue[] = [], read: (row: FieldValue) => T): Record<string, T> {
  return Object.fromEntries(rows.map(row => [row.field_name, read(row)]))
}

/** In tenths of the price. Lines may be stored with 0 in its place, which else means that nothing is left to pay. */
const noDiscount = 10
const discountOf = ({ discount, discount_money, money }: GoodsLine) => discount || (money > 0 && discount_money >= money ? 0 : noDiscount)

/** What every line needs, wherever it comes from. Amounts may arrive as texts. */
function toLine(line: ContractItem): GoodsLine {
  const amount = (key: 'unit_price' | 'num' | 'money' | 'discount' | 'discount_money' | 'after_discount_money') => Number(line[key]) || 0
  return {
    ...line,
    title: line.goods?.name ?? '',
    unit_price: amount('unit_price'),
    num: amount('num'),
    money: amount('money'),
    amountPrice: multiply(line.num, line.unit_price),
    discount: amount('discount'),
    discount_money: amount('discount_money'),
    after_discount_money: amount('after_discount_money'),
    avatars: line.goods?.avatars,
  }
}

/** The lines of a stored document for one of its pages. */
export function prepareLines(lines: ContractItem[], use: Use): GoodsLine[] {
  const { goodsValue, ownValue, hasProgress, hasAttachments } = profiles[use]
  return lines.map((item) => {
    const line = toLine(item)
    return {
      ...line,
      ...byName(item.goods?.fieldValueList, goodsValue),
      ...byName(item.fieldValueList, ownValue),
      ...(use === 'edit' && { discount: discountOf(line), goodsFields: byName(item.fieldValueList?.filter(({ field }) => isChoice(field)), textOf) }),
      ...(hasAttachments && { attachments: item.goods?.attachments }),
      ...(hasProgress && {
        progress: wholePercent(item.put_into_produce_num, item.num),
        stock_out_progress: wholePercent(item.stock_out_num, item.num),
        purchase_progress: wholePercent(item.purchase_num, item.num),
      }),
    }
  })
}

/** A line for goods that were just chosen. It has no price yet. */
export function lineOfGoods(goods: Goods): GoodsLine {
  const { id: goods_id, selling_money: unit_price, attachments: attachment_list = [] } = goods
  return {
    ...toLine({ goods_id, goods, unit_price, num: 1, money: 0, discount: noDiscount, discount_money: 0, after_discount_money: 0, remark: '', attachment_list }),
    ...byName(goods.fieldValueList, keyOf),
    isUnpriced: true,
  }
}

/** The lines after goods were chosen anew: those of goods that stay are left as they are, and the newest stands on top. */
export function chooseGoods(lines: GoodsLine[], chosen: unknown[], picked: Goods[], newLine: (goods: Goods) => GoodsLine): GoodsLine[] {
  // The newest was chosen last.
  const kept = [...lines].reverse()
  const linesOf = (id: unknown) => kept.filter(({ goods_id }) => String(goods_id) === String(id))
  return [
    ...[...new Set(chosen.map(String))].flatMap(linesOf),
    ...picked.filter(({ id }) => !linesOf(id).length).map(newLine),
  ].reverse()
}

/** Whether the values of a type mean the same in every field. */
const isPlain: Record<FieldType, boolean> = {
  text_ipt: true,
  multi_text_ipt: true,
  num_ipt: true,
  selector: false,
  multi_selector: false,
  date: true,
  datetime: true,
  file: true,
  shot: false,
  banner: false,
  mobile: true,
  email: true,
  express_number: true,
  location: false,
  sign: false,
  formula: false,
  association_object: false,
  association_attr: false,
}

/** What a quotation's values say in a contract, whose fields have names of their own: those of the same label and type take them over. */
export function carryOver(rows: FieldValue[] = [], fields: FieldDefinition[]): Values {
  return Object.fromEntries(rows.flatMap(({ field, the_value }) => {
    const target = fields.find(({ label, type }) => label === field?.label && type === field.type && isPlain[type])
    return target ? [[target.name, the_value]] : []
  }))
}

/** The lines of a quotation as those of a new contract, which are still to be priced. */
export function linesOfQuotation(lines: ContractItem[], goodsFields: FieldDefinition[], itemFields: FieldDefinition[]): GoodsLine[] {
  /** Keys mean nothing once the options have been changed. */
  const isOutdated = (row: FieldValue) => {
    const now = goodsFields.find(({ name }) => name === row.field_name)
    return isChoice(row.field) && Boolean(now) && (now!.data ?? '') !== (row.field!.data ?? '')
  }
  return lines.map((item) => {
    const values = item.goods?.fieldValueList?.map(row => isOutdated(row) ? { ...row, the_key: '', the_value: '' } : row)
    const line = toLine({ ...item, goods: item.goods && { ...item.goods, fieldValueList: values } })
    return {
      ...line,
      discount: discountOf(line),
      ...byName(values, keyOf),
      ...carryOver(item.fieldValueList, itemFields),
      isUnpriced: true,
    }
  })
}
