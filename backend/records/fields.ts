/*
 * Expands compact seed rows into full field definitions for the demo backend and creates values
 * that match them. defineFields numbers the rows of one list, and seedFields joins four such lists
 * into a single field table next to a small dynamic table. Other seed modules refer to fields by
 * these numbers through createOptionValue and createTextValue, so a value fits its definition only
 * while the row keeps its position. For example, the finance seeds use 31 for the payment method
 * because that is the 31st row of the first list.
 */
import type { FieldDefinition, FieldValue } from '../../src/types/common'
import { checkItems, firstCheckItemId } from './checkItems'
import { createAbnormalRule, createOptions } from './fieldSeed'
import type { FieldSeed } from './fieldSeed'
import { firstGalleryFieldId, galleryFields } from './gallery'
import { secondEnterpriseFirstFieldId, secondFields } from './secondEnterprise'

/**
 * The formula is stored as text inside a JSON string and isn't evaluated here. Names in braces
 * stay placeholders, so `{unit_price}*{num}*0.02` reaches the field definition unchanged, together
 * with a precision of 2.
 */
const createFormula = (formula: string) => ({ data: JSON.stringify({ formula, precision: 2 }) })

/** Extension fields of the first enterprise. Their order determines their IDs, so add new ones at the end. */
const firstEnterpriseFields: FieldSeed[] = [
  ['customer', '所属行业', 'selector', { must_fill: 1, ...createOptions(['汽车零部件', '模具', '医疗器械', '3C 电子', '航空航天', '通用机械']) }],
  ['customer', '首次合作日期', 'date'],
  ['customer', '员工人数', 'num_ipt'],
  ['customer', '关注产品', 'multi_selector', createOptions(['加工中心', '激光设备', '自动化单元', '备品备件'])],
  ['linkman', '职务', 'text_ipt', { describe: '如：设备主管' }],
  ['customer_remind', '意向等级', 'selector', createOptions(['高', '中', '低'])],
  ['customer_contract', '付款方式', 'selector', createOptions(['预付 30%，发货前付清', '货到付款', '月结 60 天'])],
  ['customer_contract', '质保说明', 'multi_text_ipt'],
  ['customer_contract_item', '颜色', 'selector', createOptions(['灰白', '深灰', '按客户要求'])],
  ['contract_quotation_bill', '报价有效期至', 'date'],
  ['device', '购置日期', 'date'],
  ['device', '额定功率 kW', 'num_ipt'],
  ['device', '所属客户', 'association_object', { data: JSON.stringify({ module: 'customer' }) }],
  ['goods', '保修月数', 'num_ipt'],
  ['user', '工号', 'text_ipt'],
  ['customer_contract_item', '预计安装费', 'formula', createFormula('{unit_price}*{num}*0.02')],
  ['DEVICE_ORDER_FORM', '紧急程度', 'selector', createOptions(['一般', '紧急', '停线'])],
  ['DEVICE_ORDER_FINISH_FORM', '故障原因', 'selector', { must_fill: 1, ...createOptions(['正常磨损', '操作不当', '保养不到位', '零件质量']) }],
  ['DEVICE_ORDER_FINISH_FORM', '维修附件', 'file'],
  ['INSPECTION_CONTENT_ITEM_1', '油位', 'selector', { must_fill: 1, describe: '停机十分钟后查看油标', ...createOptions(['正常', '偏低']), ...createAbnormalRule(null, null, '偏低') }],
  ['INSPECTION_CONTENT_ITEM_1', '排气温度 ℃', 'num_ipt', { must_fill: 1, describe: '满载运行时读数', ...createAbnormalRule(60, 95) }],
  ['INSPECTION_CONTENT_ITEM_1', '异响与振动', 'text_ipt'],
  ['customer_contract', '预计佣金', 'formula', createFormula('CASE({money} >= 500000, {money} * 0.015; {money} > 0, {money} * 0.02)')],
  ['customer_contract', '运输方式', 'text_ipt'],
  ['contract_quotation_bill', '运输方式', 'text_ipt'],
  ['contract_quotation_bill', '预计毛利', 'formula', createFormula('ROUNDDOWN({money} * 0.28, 0)')],
  ['contract_quotation_bill_item', '颜色', 'selector', createOptions(['灰白', '深灰', '按客户要求'])],
  ['contract_quotation_bill_item', '包装要求', 'text_ipt'],
  ['customer_contract_item', '包装要求', 'text_ipt'],
  ['contract_quotation_bill_item', '预计安装费', 'formula', createFormula('{unit_price}*{num}*0.02')],
  ['customer_financier', '收付方式', 'selector', createOptions(['银行转账', '承兑汇票', '现金'])],
  ['customer_financier', '银行流水号', 'text_ipt'],
  ['customer_invoice_apply', '发票类型', 'selector', { must_fill: 1, ...createOptions(['增值税专用发票', '增值税普通发票']) }],
  ['customer_invoice_apply', '纳税人识别号', 'text_ipt'],
  ['customer_invoice_handler', '发票号码', 'text_ipt', { must_fill: 1 }],
  ['customer_invoice_handler', '开票日期', 'date'],
  ['sales_expense', '参与人', 'text_ipt'],
  ['feedback', '停机情况', 'selector', createOptions(['已停机', '带病运行', '未影响生产'])],
  ['new_feedback', '故障描述', 'multi_text_ipt', { must_fill: 1 }],
]

/**
 * IDs come only from the position in `rows`, starting at `firstId`: with 9001, the third row gets
 * ID 9003 and the name `e___9003`. The ranges of two lists must not overlap, because nothing here
 * checks for duplicate IDs.
 */
function defineFields(rows: FieldSeed[], firstId: number, enterprise_id = 1) {
  // `more` is spread last, so a row's own settings replace the defaults above it, for example
  // `must_fill: 1` instead of 2. Rows without a fourth element keep all defaults, since spreading
  // undefined adds nothing.
  return rows.map(([module, label, type, more], index): FieldDefinition & { enterprise_id: number } => ({
    id: firstId + index,
    enterprise_id,
    name: `e___${firstId + index}`,
    label,
    type,
    module,
    must_fill: 2,
    describe: '',
    field_options: [],
    data: '',
    auto_fill_rule: '',
    association_object_field_id: 0,
    inspection_content_field: null,
    ...more,
  }))
}

/** A row in one of the tables that an enterprise can add to its records. */
interface DynamicRow { id: number, module_name: string, busi_id: number, busi_type: string, fieldValueList: FieldValue[] }

/**
 * Builds new definition objects on each call, but nested values such as option lists still belong
 * to the module constants. Callers should treat those as read-only until they have cloned the
 * result. The inspection seeds also call this to look up the items of a check sheet.
 */
export function seedFields() {
  return {
    dynamic_table: [{ id: 1, module_name: 'ATTACH_MODULE_12', busi_id: 3, busi_type: 'single', fieldValueList: [] }] as DynamicRow[],
    field: [
      ...defineFields(firstEnterpriseFields, 1),
      ...defineFields(checkItems, firstCheckItemId),
      ...defineFields(galleryFields, firstGalleryFieldId),
      ...defineFields(secondFields, secondEnterpriseFirstFieldId, 2),
    ],
  }
}

/** Returns a field value with the option `key` selected (1 is the first option). Only for `firstEnterpriseFields`. */
export function createOptionValue(id: number, key: number): FieldValue {
  // Both assertions rely on the caller choosing a field with options and a valid key. ID 31 with
  // key 2 reads index 30 and then option index 1. A date field such as ID 2 has no fourth element,
  // so it would throw here.
  const option = firstEnterpriseFields[id - 1][3]!.field_options![key - 1]
  return { field_name: `e___${id}`, the_key: String(option.the_key), the_value: option.the_value }
}

/**
 * Doesn't look up the field, so it accepts any ID without checking that it exists. Numbers become
 * strings, for example 24 becomes '24', and no `the_key` is set.
 */
export function createTextValue(id: number, the_value: string | number): FieldValue {
  return { field_name: `e___${id}`, the_value: String(the_value) }
}
