import type { Code } from '@/enums'
import type { Bool } from './common'
import type { SavedContact } from './portal'

/** Goods in the shop of an enterprise. */
export interface MallGoods {
  id: number
  name: string
  standard?: string
  avatars?: string[]
  selling_money: number | string
  /** Delivery costs per piece. */
  express_money?: number | string
  stock_num?: number | string
  sale_num?: number | string
  /** HTML text. */
  profile?: string
}

/** Goods in the shopping cart, with their quantity. */
export interface CartLine extends MallGoods {
  number: number
}

/** Goods of an order, with their quantity. */
export interface OrderLine extends MallGoods {
  num: number | string
}

export interface MallOrder {
  id: number
  enterprise_id?: number
  code: string
  status: Code<'ORDER_STATUS'>
  status_name: string
  /** Total amount, including delivery. */
  money: number | string
  goods_money?: number | string
  express_money?: number | string
  consignee_name?: string
  consignee_mobile?: string
  full_address?: string
  buyer_remark?: string
  created_at?: string
  pay_time?: string
  pay_type?: Code<'ORDER_PAY_STATE'>
  first_ship_time?: string
  finish_time?: string
  cancel_time?: string
  editAddressAccessible?: Bool | boolean
  mall_order_goods_relation_list?: OrderLine[]
  mall_order_express_relation_list?: {
    ship_type: Code<'ORDER_SHIP_TYPE'>
    express_service?: { name: string } | null
    ship_express_number?: string
  }[]
}

/** Recipient of an order. */
export type Consignee = Pick<
  SavedContact,
  'linkman_name' | 'linkman_mobile' | 'province_code' | 'city_code' | 'area_code' | 'address' | 'full_address'
>
