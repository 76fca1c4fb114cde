/*
 * Creates production orders, outsourced orders, projects, bills of materials, machines and
 * attachable documents. `createBills` makes both kinds of orders from the same pattern, and
 * projects are then derived from the production orders that have a contract. Values cycle through
 * the index with different periods, so that statuses, levels and empty fields occur in many
 * combinations. Machines and documents are built once when the module loads and are shared between
 * calls.
 */
import { crm } from '../../src/enums/crm'
import type { StoredRecord } from '../../src/types/common'
import type { ProduceBill, ProduceProject } from '../../src/types/production'
import { dateDaysAgo, timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'

const { WAIT_PRODUCE, IN_PRODUCE, FINISH } = crm.PRODUCT_DETAIL_STATUS
const { PARENT, CHILD } = crm.PRODUCE_BILL_LEVEL

/** A bill of materials: the parts that are needed to produce goods. */
export interface GoodsBom extends StoredRecord {
  goods_id: number
  /**
   * The required parts with their quantities. `goods_id` above is the product, the one in here is
   * a part.
   */
  item_list: { goods_id: number, num: number }[]
}

/** Goods that are often needed together. */
interface MatchingTemplate extends GoodsBom {
  name: string
  create_user_id: number
}

/** A machine or workplace for production steps. */
interface Machine extends StoredRecord {
  name: string
  code: string
  standard: string
  category_path_names: string
  avatars: string[]
  is_enable: boolean
}

/** A document that can be attached to a production step. */
interface CraftAttachModule extends StoredRecord {
  title: string
  remark: string
  create_user_id: number
}

const machineKinds: [name: string, category: string, icon: string][] = [
  ['立式加工中心', '机加车间/铣削', 'machiningCenter'],
  ['数控车床', '机加车间/车削', 'horizontalMachine'],
  ['光纤激光切割机', '钣金车间/下料', 'laser'],
  ['装配工位', '装配车间', ''],
]

const machine = Array.from({ length: 24 }, (_, index): Machine => {
  const [name, category_path_names, icon] = machineKinds[index % machineKinds.length]
  // Numbers the machines within their kind: with four kinds, index 5 is the second lathe and gets
  // number 2.
  const number = Math.floor(index / machineKinds.length) + 1
  return {
    id: index + 1,
    enterprise_id: 1,
    name: `${name} ${number} 号`,
    code: `JT${String(index + 1).padStart(3, '0')}`,
    standard: index % 5 ? `M-${index * 40 + 300}` : '',
    category_path_names,
    avatars: icon ? [getImageUrl(`machines/${icon}`)] : [],
    is_enable: index % 7 !== 6,
    del: 2,
  }
})

const craft_attach_module = [['首件检验记录', '每班第一件必填'], ['工艺图纸', ''], ['刀具清单', '含寿命与更换记录'], ['扭矩记录表', '']]
  .map(([title, remark], index): CraftAttachModule =>
    ({ id: index + 1, enterprise_id: 1, title, remark, create_user_id: index + 2, del: 2 }))

export function seedProduction() {
  // IDs start at 1 on each call, so production orders and outsourced orders have overlapping IDs
  // and must stay in separate tables.
  const createBills = (prefix: string, count: number): ProduceBill[] => Array.from({ length: count }, (_, index) => {
    const num = index % 3 + 2
    // The status decides other fields: only orders in production get a `sort_num` above 0, and
    // waiting orders have no start date. The finished ones are at every fourth index, the same
    // indexes that have one item in stock.
    const status = [FINISH.v, IN_PRODUCE.v, IN_PRODUCE.v, WAIT_PRODUCE.v][index % 4]
    // The contracts with these indexes aren't approved (see contracts.ts), so the production order is for stock.
    const isForStock = [2, 4, 6].includes(index % 7)
    // Dates count from the creation time: start is 10 days later, end 40 and delivery 50. For
    // higher indexes the end and delivery arguments become negative, such as 30 - 8 * 4 = -2.
    return {
      id: index + 1,
      enterprise_id: 1,
      code: `${prefix}${String(index + 1).padStart(5, '0')}`,
      goods_id: index % 12 + 1,
      num,
      actual_num: num - index % 2,
      stock_in_num: index % 4 ? 0 : 1,
      customer_contract_id: isForStock ? null : index + 1,
      status,
      sort_num: status === IN_PRODUCE.v ? index + 1 : 0,
      level: ([PARENT.v, null, CHILD.v] as const)[index % 3],
      start_produce_date: status === WAIT_PRODUCE.v ? '' : dateDaysAgo(60 - index * 4),
      end_produce_date: index % 5 === 4 ? '' : dateDaysAgo(30 - index * 4),
      delivery_date: index % 4 ? dateDaysAgo(20 - index * 4) : '',
      attachments: [],
      create_user_id: index % 2 ? 13 : 1,
      remark: index % 3 ? '' : '主轴选用进口轴承',
      created_at: timeDaysAgo(70 - index * 4),
      del: 2,
    }
  })
  // Part IDs shift by 0, 1 or 2, so the second product needs 14, 15, 16, 20, 21 and 24. Quantities
  // repeat 1, 2, 3.
  const goods_bom = Array.from({ length: 12 }, (_, index): GoodsBom => ({
    id: index + 1,
    enterprise_id: 1,
    goods_id: index + 1,
    item_list: [13, 14, 15, 19, 20, 23].map((goods_id, itemIndex) => ({ goods_id: goods_id + index % 3, num: itemIndex % 3 + 1 })),
    del: 2,
  }))
  // Kept in a variable because the projects copy contract, status, `sort_num` and creation time
  // from these orders. Project IDs are counted after filtering, so they differ from order IDs:
  // order 4 belongs to project 3.
  const produce_bill = createBills('JG', 15)
  // Each matching template takes ID, goods and parts from one of the first three bills of
  // materials and shares its `item_list` array.
  return {
    produce_bill,
    produce_project: produce_bill.filter(bill => bill.customer_contract_id).map((bill, index): ProduceProject => ({
      id: index + 1,
      enterprise_id: 1,
      code: `XM${String(index + 1).padStart(4, '0')}`,
      name: ['整线交付', '产线改造', '设备扩容'][index % 3],
      customer_contract_id: bill.customer_contract_id!,
      status: bill.status as ProduceProject['status'],
      sort_num: bill.sort_num,
      create_user_id: 13,
      created_at: bill.created_at,
      fieldValueList: [],
      del: 2,
    })),
    outsource_produce_bill: createBills('WX', 12),
    goods_bom,
    machine,
    craft_attach_module,
    matching_template: ['安装辅料包', '季度保养包', '激光易损件包']
      .map((name, index): MatchingTemplate => ({ ...goods_bom[index], name, create_user_id: 10 })),
  }
}
