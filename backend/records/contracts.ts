import { crm } from '../../src/enums/crm'
import type { FieldValue } from '../../src/types/common'
import type { Address, ContractItem, ContractQuotationBill, CustomerContract, FilterView, Linkman } from '../../src/types/crm'
import type { Goods } from '../../src/types/goods'
import { multiply, subtract, sumField } from '../../src/utils/decimal'
import type { Params } from '../core/params'
import { dateDaysAgo, timeDaysAgo } from '../core/time'
import { busyCustomerId, pad } from './customers'
import { createOptionValue, createTextValue } from './fields'

const { DRAFT, WAIT, PASS, REJECT } = crm.CONTRACT_STATUS
const quotationStatus = crm.CONTRACT_QUOTATION_STATUS_TYPE

/** A saved view, with the filter that selects its contracts. */
type StoredView = FilterView & { condition: Params }

function createColumn(name: string, dataIndex: string, is_enable: 1 | 2 = 2, is_system_definition: 1 | 2 = 1) {
  return { name, dataIndex, is_enable, is_system_definition }
}

/** Views of the contract list (`type` 9). */
const filter_view: StoredView[] = [
  { id: 1, name: '全部合同', type: 9, quick_filter: ['status', 'is_producing', 'created_at'], display_fields: [], condition: {} },
  { id: 2, name: '执行中', type: 9, quick_filter: ['is_producing', 'e___7'], display_fields: [createColumn('customer_contract.created_at', 'customer_contract.created_at'), createColumn('customer_contract.e___8', 'e___8', 2, 2)], condition: { status: PASS.v } },
  { id: 3, name: '含税合同', type: 9, quick_filter: [], display_fields: [], condition: { has_tax: 1 } },
]

function createItems(goods: Goods[], documentIndex: number, fieldValueList: FieldValue[]): ContractItem[] {
  // Each document has a machine and one or two other goods.
  const itemGoods = [goods[documentIndex % 12], goods[12 + documentIndex % 16], goods[28 + documentIndex % 9]]
    .slice(0, 2 + documentIndex % 2)
  return itemGoods.map((item, index) => {
    const num = index ? 2 + (documentIndex + index) % 6 : 2 + documentIndex % 3
    const money = multiply(item.selling_money, num)
    const discount = documentIndex % 4 ? 10 : 9.5
    const after_discount_money = multiply(money, discount / 10)
    return {
      id: documentIndex * 10 + index + 1,
      goods_id: item.id,
      unit_price: item.selling_money,
      num,
      money,
      discount,
      discount_money: subtract(money, after_discount_money),
      after_discount_money,
      remark: index ? '' : ['', '按技术协议 V2.1 配置，随机带中英文说明书各一份', ''][documentIndex % 3],
      attachment_list: [],
      stock_out_num: 0,
      purchase_num: 0,
      fieldValueList,
    }
  })
}

export function seedContracts(goods: Goods[], { linkman, address }: { linkman: Linkman[], address: Address[] }) {
  /** Returns the customer, contact and address of a document. */
  const getCustomerDetails = (customer_id: number) => {
    const customerAddress = address.find(row => row.customer_id === customer_id)
    return {
      customer_id,
      linkman_id: linkman.find(row => row.customer_id === customer_id)?.id ?? null,
      customer_address_id: customerAddress?.id ?? null,
      province_code: customerAddress?.province_code,
      city_code: customerAddress?.city_code,
      area_code: customerAddress?.area_code,
      address: customerAddress?.address ?? '',
      full_address: customerAddress?.full_address ?? '',
    }
  }

  const contract_quotation_bill = Array.from({ length: 32 }, (_, index): ContractQuotationBill => {
    const id = index + 1
    // The first 14 quotations are older, because contracts were created from some of them.
    const age = index < 14 ? 430 - index * 20 : 160 - (index - 14) * 9
    const item_list = createItems(goods, index + 3, [createOptionValue(27, index % 3 + 1), createTextValue(28, '木箱')])
    const audit_status = ([
      quotationStatus.PASS.v,
      quotationStatus.PASS.v,
      quotationStatus.WAIT.v,
      quotationStatus.REJECT.v,
    ] as const)[index % 4]
    return {
      id,
      enterprise_id: 1,
      code: `BJ${dateDaysAgo(age).replaceAll('-', '')}${pad(id)}`,
      ...getCustomerDetails(index < 14 ? index * 2 + 1 : busyCustomerId),
      audit_status,
      ...(audit_status !== quotationStatus.WAIT.v && {
        audit_user_id: 1,
        audit_time: timeDaysAgo(age - 1, '16:20'),
        audit_remark: audit_status === quotationStatus.REJECT.v ? '折扣超出权限，请重新报价' : '',
      }),
      quotation_date: dateDaysAgo(age),
      delivery_date: index % 5 ? dateDaysAgo(age - 60) : '',
      item_list,
      money: sumField(item_list, 'after_discount_money'),
      sale_total_num: sumField(item_list, 'num'),
      sales_user_id: index % 3 + 2,
      remark: index % 3 ? '含运费，不含吊装' : '',
      create_user_id: index % 3 + 2,
      created_at: timeDaysAgo(age, '11:05'),
      fieldValueList: [createTextValue(10, dateDaysAgo(age - 30)), createTextValue(25, '专车送货')],
      del: 2,
    }
  })

  const customer_contract = Array.from({ length: 42 }, (_, index): CustomerContract => {
    const id = index + 1
    const age = 420 - index * 10
    const status = ([PASS.v, PASS.v, WAIT.v, PASS.v, DRAFT.v, PASS.v, REJECT.v] as const)[index % 7]
    const isApproved = status === PASS.v
    const isDelivered = isApproved && index < 10
    const item_list = createItems(goods, index, [createOptionValue(9, index % 3 + 1)])
      .map((item, itemIndex) => ({
        ...item,
        stock_out_num: isDelivered ? item.num : isApproved && itemIndex ? 1 : 0,
        purchase_num: !isApproved || !itemIndex ? 0 : index % 2 ? item.num : 1,
      }))
    const money = sumField(item_list, 'after_discount_money')
    const customer_id = index < 26 ? id : busyCustomerId
    return {
      id,
      enterprise_id: 1,
      code: `HT${dateDaysAgo(age).replaceAll('-', '')}${pad(id)}`,
      ...getCustomerDetails(customer_id),
      status,
      ...((isApproved || status === REJECT.v)
        && { audit_user_id: 1, audit_time: timeDaysAgo(age - 1, '17:10'), audit_remark: isApproved ? '同意' : '交货期需与生产确认' }),
      has_tax: index % 5 ? 1 : 2,
      item_list,
      money,
      advance: Math.round(money * 0.3),
      sale_total: sumField(item_list, 'num'),
      delivery_date: status === DRAFT.v ? '' : dateDaysAgo(age - 70),
      finish_date: isDelivered ? dateDaysAgo(age - 68) : '',
      contract_quotation_bill_id: contract_quotation_bill.find(bill =>
        isApproved && index < 26 && bill.audit_status === quotationStatus.PASS.v && bill.customer_id === customer_id)?.id
        ?? null,
      remark: index % 4 ? '' : '请随机附带两套易损件',
      create_user_id: index % 3 + 2,
      created_at: timeDaysAgo(age, '14:25'),
      fieldValueList: [createOptionValue(7, index % 3 + 1), createTextValue(8, '整机质保一年，主轴质保两年')],
      del: 2,
    }
  })

  return { contract_quotation_bill, customer_contract, filter_view }
}
