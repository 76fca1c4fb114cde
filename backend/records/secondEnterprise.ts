import { dateDaysAgo } from '../core/time'
import { createAbnormalRule, createOptions } from './fieldSeed'
import type { FieldSeed } from './fieldSeed'

/** ID of the first field in this file. Lower IDs are for the fields in `fields.ts`. */
export const secondEnterpriseFirstFieldId = 7001

const required = { must_fill: 1 } as const
const createData = (settings: object) => ({ data: JSON.stringify(settings) })

/**
 * Extension fields of the second enterprise. Each form has a required field, and each field type is used. Their order
 * determines their IDs, so add new ones at the end.
 */
export const secondFields: FieldSeed[] = [
  ['contract_quotation_bill', '参考设备', 'association_object', { ...required, ...createData({ module: 'device' }) }],
  ['contract_quotation_bill', '参考设备图片', 'association_attr', createData({ top_fields: secondEnterpriseFirstFieldId, has_fields: 'avatars', me_type: 'banner', me_label: '参考设备' })],
  ['customer', '每月采购额（万元）', 'num_ipt'],
  ['customer', '预计年采购额（万元）', 'formula', { ...required, ...createData({ formula: `{e___${secondEnterpriseFirstFieldId + 2}} * 12`, precision: 0 }) }],
  ['customer', '对账邮箱', 'email', required],
  ['linkman', '备用手机', 'mobile', required],
  ['supplier_linkman', '分机号', 'num_ipt', required],
  ['customer_remind', '约定的下次上门时间', 'datetime', required],
  ['customer_remind', '到访位置', 'location', required],
  ['customer_contract', '会员编号', 'association_attr', createData({ sys_obj: 'customer', has_fields: 'code', me_type: 'text_ipt', me_label: '会员' })],
  ['customer_contract', '盖章合同', 'file', required],
  ['customer_contract_item', '配置要求', 'multi_text_ipt', required],
  ['contract_quotation_bill_item', '交货周期（天）', 'num_ipt', required],
  ['customer_financier', '回单照片', 'shot', required],
  ['customer_invoice_apply', '收票邮箱', 'email', required],
  ['customer_invoice_handler', '寄票快递单号', 'express_number', required],
  ['sales_expense', '同行人', 'association_object', { ...required, ...createData({ module: 'user' }) }],
  ['goods', '供电', 'selector', { ...required, ...createOptions(['220 V', '380 V']) }],
  ['user', '持有证书', 'multi_selector', { ...required, ...createOptions(['电工证', '焊工证', '叉车证', '无']) }],
  ['device', '铭牌照片', 'shot', required],
  ['DEVICE_ORDER_FORM', '停机开始时间', 'datetime', required],
  ['DEVICE_ORDER_FINISH_FORM', '维修人签字', 'sign', required],
  ['feedback', '期望上门日期', 'date', required],
  ['feedback', '含税上门费（元）', 'formula', { ...required, ...createData({ formula: '80 * 1.06', precision: 2 }) }],
  ['new_feedback', '屏幕上的报警代码', 'text_ipt', required],
  ['ATTACH_MODULE_12', '检测人签字', 'sign', required],
  ['INSPECTION_CONTENT_ITEM_4', '气源压力 MPa', 'num_ipt', { ...required, ...createAbnormalRule(0.5, 0.8) }],
  ['INSPECTION_CONTENT_ITEM_4', '失效的安全装置', 'multi_selector', { ...required, ...createOptions(['无', '急停按钮', '安全光栅', '防护门']), ...createAbnormalRule(null, null, '急停按钮,安全光栅,防护门') }],
  ['INSPECTION_CONTENT_ITEM_4', '检查人签字', 'sign', required],
]

/**
 * Records of the first enterprise that are copied for the second one, with their differences. Other files in this
 * folder define the rest, such as the users, customers and goods of the second enterprise.
 */
const copiedRecords: [table: string, id: number, differences?: object][] = [
  ['role', 1],
  ['team', 1],
  ['linkman', 21],
  ['address', 21],
  ['customer_contract', 11, {
    contract_quotation_bill_id: null,
    has_tax: 1,
    money: 37600,
    advance: 10000,
    sale_total: 2,
    item_list: [{
      id: 1001,
      goods_id: 101,
      unit_price: 18800,
      num: 2,
      money: 37600,
      discount: 10,
      discount_money: 0,
      after_discount_money: 37600,
      remark: '',
      attachment_list: [],
      stock_out_num: 0,
      purchase_num: 0,
      fieldValueList: [],
    }],
  }],
  ['device', 3],
  ['device_order', 3],
  ['inspection_plan', 4],
  // In the next two tables, the first enterprise already uses the ID 101.
  ['inspection_task', 1, { id: 1001, exec_date: dateDaysAgo(0) }],
  ['goods_stock', 132, { id: 1012 }],
  ['point_inspection_plan', 1, { inspection_content_id: 4 }],
  ['mall_goods', 1],
]

const linkKeys = /^(?:customer|linkman|customer_address|goods|device|object|plan|handler|\w*team|\w*user)_ids?$/

/**
 * JSON replacer that changes the IDs in `linkKeys` to 101, the ID of the linked records of the second enterprise.
 * Removes the values of extension fields, because the second enterprise has its own fields.
 */
function adaptToSecond(key: string, value: unknown) {
  if (key === 'fieldValueList')
    return []
  const isLink = value && linkKeys.test(key)
  return !isLink ? value : Array.isArray(value) ? [101] : 101
}

export function addSecondEnterprise<S extends Record<string, any>>(store: S): S {
  for (const [table, id, differences] of copiedRecords) {
    const original = store[table].find((row: { id: number }) => row.id === id)
    store[table].push({ ...JSON.parse(JSON.stringify(original), adaptToSecond), id: 101, enterprise_id: 2, ...differences })
  }
  return store
}
