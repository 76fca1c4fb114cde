import type { Address, ContractItem, ContractQuotationBill, CustomerContract, FilterView, Linkman } from '../../src/types/crm'
import type { Goods } from '../../src/types/goods'
import { dayAgo, daysAgo } from '../core/time'
import { pad } from './customers'
import { optionValue, textValue } from './fields'

function items(goods: Goods[], first: number, owner: Partial<ContractItem>): ContractItem[] {
  // Every document sells a machine and some parts for it.
  const chosen = [goods[first % 12], goods[12 + first % 16], goods[28 + first % 9]].slice(0, 2 + first % 2)
  return chosen.map((item, index) => {
    const num = index ? 2 + (first + index) % 6 : 1 + first % 2
    const money = item.selling_money * num
    const discount = first % 4 ? 10 : 9.5
    const after = money * discount / 10
    return { id: first * 10 + index + 1, goods_id: item.id, unit_price: item.selling_money, num, money, discount, discount_money: money - after, after_discount_money: after, remark: '', attachment_list: [], put_into_produce_num: 0, stock_out_num: 0, purchase_num: 0, fieldValueList: [], ...owner }
  })
}

const sum = (lines: ContractItem[], key: 'after_discount_money' | 'num') => lines.reduce((total, line) => total + line[key], 0)

export function seedContracts(goods: Goods[], { linkman, address }: { linkman: Linkman[], address: Address[] }) {
  /** What a document takes over from its customer. */
  const party = (index: number) => {
    const place = address.find(({ customer_id }) => customer_id === index + 1)
    return {
      customer_id: index + 1,
      linkman_id: linkman.find(({ customer_id }) => customer_id === index + 1)?.id ?? null,
      customer_address_id: place?.id ?? null,
      province_code: place?.province_code,
      city_code: place?.city_code,
      area_code: place?.area_code,
      address: place?.address ?? '',
      full_address: place?.full_address ?? '',
    }
  }

  const contract_quotation_bill: ContractQuotationBill[] = Array.from({ length: 14 }, (_, index) => {
    const id = index + 1
    const item_list = items(goods, index + 3, { contract_quotation_bill_id: id })
    const audit_status = ([2, 2, 1, 3] as const)[index % 4]
    return {
      id,
      enterprise_id: 1,
      code: `BJ${dayAgo(80 - index * 5).replaceAll('-', '')}${pad(id)}`,
      ...party(index * 2),
      audit_status,
      ...(audit_status !== 1 && { audit_user_id: 1, audit_time: daysAgo(79 - index * 5, '16:20'), audit_remark: audit_status === 3 ? '折扣超出权限，请重新报价' : '' }),
      quotation_date: dayAgo(80 - index * 5),
      delivery_date: dayAgo(20 - index * 6),
      item_list,
      money: sum(item_list, 'after_discount_money'),
      sale_total_num: sum(item_list, 'num'),
      sales_user_id: index % 3 + 2,
      remark: '含运费，不含吊装',
      create_user_id: index % 3 + 2,
      created_at: daysAgo(80 - index * 5, '11:05'),
      fieldValueList: [textValue(10, dayAgo(50 - index * 5))],
      del: 2,
    }
  })

  const customer_contract: CustomerContract[] = Array.from({ length: 26 }, (_, index) => {
    const id = index + 1
    const item_list = items(goods, index, { customer_contract_id: id })
    const money = sum(item_list, 'after_discount_money')
    const status = ([3, 3, 2, 3, 1, 3, 4] as const)[index % 7]
    const isPassed = status === 3
    const source = contract_quotation_bill.find(bill => isPassed && bill.audit_status === 2 && bill.customer_id === index + 1)
    return {
      id,
      enterprise_id: 1,
      code: `HT${dayAgo(130 - index * 5).replaceAll('-', '')}${pad(id)}`,
      ...party(index),
      status,
      ...([3, 4].includes(status) && { audit_user_id: 1, audit_time: daysAgo(129 - index * 5, '17:10'), audit_remark: isPassed ? '同意' : '交货期需与生产确认' }),
      has_tax: index % 5 ? 1 : 2,
      is_producing: isPassed && index % 2 ? 1 : 2,
      item_list,
      money,
      advance: Math.round(money * 0.3),
      sale_total: sum(item_list, 'num'),
      income_money: isPassed ? Math.round(money * [0.3, 0.6, 1][index % 3]) : 0,
      expend_money: isPassed ? 1200 + index * 150 : 0,
      finish_invoice_total: isPassed && index % 3 === 2 ? money : 0,
      sale_expense_total: isPassed ? 600 + index * 40 : 0,
      delivery_date: dayAgo(60 - index * 5),
      finish_date: isPassed && index < 10 ? dayAgo(62 - index * 5) : '',
      contract_quotation_bill_id: source?.id ?? null,
      remark: index % 4 ? '' : '请随机附带两套易损件',
      create_user_id: index % 3 + 2,
      created_at: daysAgo(130 - index * 5, '14:25'),
      fieldValueList: [optionValue(7, index % 3 + 1), textValue(8, '整机质保一年，主轴质保两年')],
      del: 2,
    }
  })

  return {
    contract_quotation_bill,
    customer_contract,
    filter_view: [
      { id: 1, name: '全部合同', type: 9, quick_filter: ['status', 'is_producing', 'created_at'], display_fields: [] },
      { id: 2, name: '本月跟进', type: 9, quick_filter: ['status', 'created_at', 'e___7'], display_fields: [] },
    ] as FilterView[],
  }
}
