/*
 * Creates purchase orders and purchase plans, each with two items, and the links between goods and
 * suppliers. `seedDocuments` builds both kinds, and `seedPurchase` then adds contract, approval
 * and payment fields to the orders only. Items and supplier links both use goods 14 to 39, so each
 * purchased item has a supplier link.
 */
import type { StoredRecord } from '../../src/types/common'
import type { PurchaseBill } from '../../src/types/production'
import { timeDaysAgo } from '../core/time'

/** A purchase order or a purchase plan. */
interface Purchase extends StoredRecord {
  code: string
  name: string
  supplier_id: number
}

interface PurchaseItem extends StoredRecord {
  /** ID of the purchase order or purchase plan. */
  purchase_id: number
  goods_id: number
  num: number
  unit_price: number
  already_stock_in_num: number
  already_purchase_num: number
}

/**
 * Item IDs are the document ID times 10 plus 0 or 1, so document 3 has items 30 and 31, with goods
 * 20 and 21 at prices 105 and 125.
 */
function seedDocuments(prefix: string, name: string) {
  const documents = Array.from({ length: 12 }, (_, index): Purchase => ({
    id: index + 1,
    enterprise_id: 1,
    code: `${prefix}${String(index + 1).padStart(5, '0')}`,
    name: `${name} ${index + 1}`,
    supplier_id: index + 1,
    created_at: timeDaysAgo(60 - index * 5),
    del: 2,
  }))
  // Goods 1 to 13 are machines and spindles, which the enterprise doesn't purchase.
  const items = documents.flatMap(({ id, created_at }) => [0, 1].map((itemIndex): PurchaseItem => ({
    id: id * 10 + itemIndex,
    enterprise_id: 1,
    purchase_id: id,
    goods_id: 14 + (id * 2 + itemIndex) % 26,
    num: 10 + id,
    unit_price: 35 * id + 20 * itemIndex,
    already_stock_in_num: id % 3 ? 0 : 5,
    already_purchase_num: id % 2 ? 0 : 4,
    created_at,
    del: 2,
  })))
  // `as const` makes this a tuple, so that destructuring gives each part its own type.
  return [documents, items] as const
}

/**
 * Orders and plans both have IDs 1 to 12, so a `purchase_id` is meaningful only together with its
 * item table.
 */
export function seedPurchase() {
  const [purchase_bill, purchase_bill_item] = seedDocuments('CG', '采购单')
  const [purchase_plan, purchase_plan_item] = seedDocuments('JH', '采购计划')
  return {
    // Every fourth purchase order has no contract.
    purchase_bill: purchase_bill.map((row, index): PurchaseBill => ({
      ...row,
      customer_contract_id: [1, 2, 4, null][index % 4],
      purchase_user_id: index % 2 ? 12 : 1,
      // 1 approved, 2 rejected, 3 pending
      audit_status: ([1, 3, 1, 2] as const)[index % 4],
      already_payment_money: index % 4 ? 0 : 350,
      remark: index % 3 ? '' : '随合同采购，到货后通知装配车间',
    })),
    purchase_bill_item,
    purchase_plan,
    purchase_plan_item,
    /** Which supplier sells which goods. */
    goods_supplier: Array.from(
      { length: 26 },
      (_, index) => ({ id: index + 1, enterprise_id: 1, goods_id: 14 + index, supplier_id: index % 12 + 1 }),
    ),
  }
}
