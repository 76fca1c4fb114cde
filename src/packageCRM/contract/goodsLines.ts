import type { FieldDefinition, FieldType, FieldValue, FileRecord } from '@/types/common'
import type { ContractItem } from '@/types/crm'
import type { Goods } from '@/types/goods'
import { divide, getWholePercent, multiply } from '@/utils/decimal'
import { hasOptions } from '@/utils/extFields'
import type { Values } from '@/utils/extFields'

/** Goods line as used by the pages and in requests. The values of its extension fields have the field names as keys. */
export interface GoodsLine extends Omit<ContractItem, 'unit_price' | 'num'> {
  title: string
  /** Empty if the user has cleared the field, which isn't the same as 0. */
  unit_price: number | ''
  num: number | ''
  /** Unit price × quantity, or the price from the backend after the line was edited. Only used in requests. */
  amountPrice: number
  /** The backend hasn't calculated the price yet. */
  isUnpriced?: boolean
  /** The backend can't calculate the price. The user has to edit the line before the contract can be saved. */
  invalid?: boolean
  /** Texts of the selected options in the line's extension fields, by field name. */
  goodsFields?: Record<string, string>
  avatars?: string[]
  attachments?: FileRecord[]
  /** How much of the quantity has been put into production, taken from stock and purchased, in percent. */
  progress?: number
  stock_out_progress?: number
  purchase_progress?: number
  [extensionField: `e___${string}`]: any
}

type TargetPage = 'edit' | 'contractDetail' | 'contractAudit' | 'quotationDetail'

const getText = ({ the_value }: FieldValue) => the_value
/** For selected options, returns the keys. If only their texts are known, returns undefined, so that requests omit them. */
const getKeyOrValue = ({ field, the_key, the_value }: FieldValue) => hasOptions(field) ? the_key || (the_value ? undefined : '') : the_value

interface PageSettings {
  readGoodsValue: typeof getKeyOrValue
  readLineValue: typeof getKeyOrValue
  hasProgress?: boolean
  hasAttachments?: boolean
}

const pageSettings: Record<TargetPage, PageSettings> = {
  edit: { readGoodsValue: getKeyOrValue, readLineValue: getKeyOrValue },
  contractDetail: { readGoodsValue: getKeyOrValue, readLineValue: getText, hasProgress: true, hasAttachments: true },
  contractAudit: { readGoodsValue: getKeyOrValue, readLineValue: getText, hasProgress: true },
  quotationDetail: { readGoodsValue: getText, readLineValue: getText, hasAttachments: true },
}

function getValuesByName<T>(rows: FieldValue[] = [], read: (row: FieldValue) => T): Record<string, T> {
  return Object.fromEntries(rows.map(row => [row.field_name, read(row)]))
}

/** Value of `discount` for the full price. `discount` is the part of the price that the customer pays, in tenths. */
export const noDiscount = 10

/** Converts the amounts to numbers, because the backend may send strings, and adds the values that all pages need. */
function toLine(line: ContractItem): GoodsLine {
  const readNumber = (key: 'unit_price' | 'num' | 'money' | 'discount' | 'discount_money' | 'after_discount_money') =>
    Number(line[key]) || 0
  const discountRate = divide(line.discount_money, line.money)
  return {
    ...line,
    title: line.goods?.name ?? '',
    unit_price: readNumber('unit_price'),
    num: readNumber('num'),
    money: readNumber('money'),
    amountPrice: multiply(line.num, line.unit_price),
    // Some lines are stored with the discount 0, which means free, although the customer pays for them.
    discount: readNumber('discount') || Math.max(Number((noDiscount * (1 - discountRate)).toFixed(2)), 0),
    discount_money: readNumber('discount_money'),
    after_discount_money: readNumber('after_discount_money'),
    avatars: line.goods?.avatars,
  }
}

/** Converts the lines of a stored document for one of the pages that show them. */
export function prepareLines(lines: ContractItem[], page: TargetPage): GoodsLine[] {
  const { readGoodsValue, readLineValue, hasProgress, hasAttachments } = pageSettings[page]
  return lines.map((item) => {
    const line = toLine(item)
    return {
      ...line,
      ...getValuesByName(item.goods?.fieldValueList, readGoodsValue),
      ...getValuesByName(item.fieldValueList, readLineValue),
      ...(page === 'edit' && {
        goodsFields: getValuesByName(item.fieldValueList?.filter(({ field }) => hasOptions(field)), getText),
      }),
      ...(hasAttachments && { attachments: item.goods?.attachments }),
      ...(hasProgress && {
        progress: getWholePercent(item.put_into_produce_num, item.num),
        stock_out_progress: getWholePercent(item.stock_out_num, item.num),
        purchase_progress: getWholePercent(item.purchase_num, item.num),
      }),
    }
  })
}

/** Creates a line for goods that the user has selected. Its price isn't calculated yet. */
export function createGoodsLine(goods: Goods): GoodsLine {
  const { id: goods_id, selling_money: unit_price, attachments: attachment_list = [] } = goods
  return {
    ...toLine({
      goods_id,
      goods,
      unit_price,
      num: 1,
      money: 0,
      discount: noDiscount,
      discount_money: 0,
      after_discount_money: 0,
      remark: '',
      attachment_list,
    }),
    ...getValuesByName(goods.fieldValueList, getKeyOrValue),
    isUnpriced: true,
  }
}

/**
 * Returns the updated lines, newest first, after the user has changed the selected goods. Lines whose goods are still
 * selected stay unchanged.
 */
export function updateSelection(
  lines: GoodsLine[],
  selectedIds: unknown[],
  newGoods: Goods[],
  createLine: (goods: Goods) => GoodsLine,
): GoodsLine[] {
  const oldestFirst = [...lines].reverse()
  const findLines = (id: unknown) => oldestFirst.filter(({ goods_id }) => String(goods_id) === String(id))
  return [
    ...[...new Set(selectedIds.map(String))].flatMap(findLines),
    // `newGoods` also contains goods that already have a line, if the user has deselected and reselected them.
    ...newGoods.filter(({ id }) => !findLines(id).length).map(createLine),
  ].reverse()
}

/**
 * Whether a contract copies the values of extension fields of this type from its quotation. Doesn't copy selected
 * options, because the contract's field can have other ones.
 */
const isCopyable: Record<FieldType, boolean> = {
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

/**
 * Converts the extension field values of a quotation to those of a contract. Matches the fields by label and type,
 * because their names differ.
 */
export function copyCompatibleValues(rows: FieldValue[] = [], fields: FieldDefinition[]): Values {
  return Object.fromEntries(rows.flatMap(({ field, the_value }) => {
    const target = fields.find(({ label, type }) => label === field?.label && type === field.type && isCopyable[type])
    return target ? [[target.name, the_value]] : []
  }))
}

/** Creates the lines of a new contract from those of a quotation. Their prices aren't calculated yet. */
export function createLinesFromQuotation(
  lines: ContractItem[],
  goodsFields: FieldDefinition[],
  itemFields: FieldDefinition[],
): GoodsLine[] {
  /** Whether the options have changed since the quotation was saved, so that the stored key may be wrong. */
  const isOutdated = (row: FieldValue) => {
    const currentField = goodsFields.find(({ name }) => name === row.field_name)
    return hasOptions(row.field) && Boolean(currentField) && (currentField!.data ?? '') !== (row.field!.data ?? '')
  }
  return lines.map((item) => {
    const values = item.goods?.fieldValueList?.map(row => isOutdated(row) ? { ...row, the_key: '', the_value: '' } : row)
    const line = toLine({ ...item, goods: item.goods && { ...item.goods, fieldValueList: values } })
    return {
      ...line,
      ...getValuesByName(values, getKeyOrValue),
      ...copyCompatibleValues(item.fieldValueList, itemFields),
      isUnpriced: true,
    }
  })
}
