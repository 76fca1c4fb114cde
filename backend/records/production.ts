import type { StoredRecord } from '../../src/types/common'
import { daysAgo } from '../core/time'

export interface ProduceBill extends StoredRecord {
  code: string
  goods_id: number
  num: number
  actual_num: number
  stock_in_num: number
  customer_contract_id: number | null
  remark: string
}

/** The parts from which goods are made. */
export interface GoodsBom extends StoredRecord {
  goods_id: number
  item_list: { goods_id: number, num: number }[]
}

/** Materials that are often needed together. */
export interface MatchingTemplate extends GoodsBom {
  name: string
  create_user_id: number
}

export function seedProduction() {
  const bills = (prefix: string, count: number): ProduceBill[] => Array.from({ length: count }, (_, index) => {
    const num = index % 3 + 2
    return {
      id: index + 1,
      enterprise_id: 1,
      code: `${prefix}${String(index + 1).padStart(5, '0')}`,
      goods_id: index % 12 + 1,
      num,
      actual_num: num - index % 2,
      stock_in_num: index % 4 ? 0 : 1,
      customer_contract_id: index + 1,
      remark: '',
      created_at: daysAgo(70 - index * 4),
      del: 2,
    }
  })
  const goods_bom = Array.from({ length: 12 }, (_, index): GoodsBom => ({
    id: index + 1,
    enterprise_id: 1,
    goods_id: index + 1,
    item_list: [13, 14, 15, 19, 20, 23].map((goods_id, at) => ({ goods_id: goods_id + index % 3, num: at % 3 + 1 })),
    del: 2,
  }))
  return {
    produce_bill: bills('JG', 15),
    outsource_produce_bill: bills('WX', 12),
    goods_bom,
    matching_template: ['安装辅料包', '季度保养包', '激光易损件包'].map((name, index): MatchingTemplate => ({ ...goods_bom[index], name, create_user_id: 10 })),
  }
}
