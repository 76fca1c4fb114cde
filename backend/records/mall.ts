/*
 * Supplies the goods and orders of the shop as seed data. The four goods are built once when the
 * module loads, and `seedMall` derives twelve orders from them. An order's index decides its age,
 * status, remark and goods, and the status in turn decides which timestamps are set. Goods are
 * spread into the orders, so their top-level fields are independent, while the `avatars` arrays
 * stay shared.
 */
import { service } from '../../src/enums/service'
import type { FileRecord, StoredRecord } from '../../src/types/common'
import type { MallGoods, MallOrder } from '../../src/types/mall'
import { timeDaysAgo } from '../core/time'
import { getImageUrl } from '../images/index'

const { WAIT_PAY, SHIPPED, FINISH, CANCEL } = service.ORDER_STATUS

/** An order in the shop. `goods` are copies, so that later price changes don't affect the order. */
export interface StoredMallOrder extends StoredRecord {
  code: string
  status: MallOrder['status']
  end_user_id: number
  consignee_name: string
  consignee_mobile: string
  province_code?: number
  city_code?: number
  area_code?: number | string
  address: string
  full_address: string
  buyer_remark?: string
  goods: (MallGoods & { num: number })[]
  voucher?: FileRecord[]
  pay_time?: string
  first_ship_time?: string
  finish_time?: string
  cancel_time?: string
}

/**
 * IDs follow the position in this array, so inserting an entry in the middle renumbers the later
 * goods.
 */
const mall_goods: (MallGoods & { enterprise_id: number })[] = [
  { name: '导轨润滑油 1L', standard: 'ISO VG68', selling_money: 10, express_money: 2, stock_num: 320, sale_num: 1280, avatars: [getImageUrl('machines/Bottle'), getImageUrl('machines/Commodity')], profile: '<p>适用于各类数控机床的直线导轨与滑动导轨。</p><ul><li>低温流动性好</li><li>不易氧化，换油周期长</li></ul>' },
  { name: '密封圈套装（50 件）', standard: 'NBR φ6–φ32', selling_money: 5.5, express_money: 0, stock_num: 86, sale_num: 6, avatars: [getImageUrl('machines/Components')], profile: '' },
  { name: '主轴皮带 8M-1200 加强型耐高温同步带', standard: '8M-1200', selling_money: 128.5, express_money: 8, stock_num: 0, sale_num: 214, avatars: [getImageUrl('machines/Tool')], profile: '<p>到货通知请联系客服。</p>' },
  { name: '过滤棉', standard: '', selling_money: 19.9, express_money: 12.5, stock_num: 40, sale_num: 99.9, avatars: [], profile: '' },
].map((goods, index) => ({ ...goods, id: index + 1, enterprise_id: 1 }))

/** Creates the shop's goods and the orders of one customer, at least one in each status. */
export function seedMall() {
  const mall_order = Array.from({ length: 12 }, (_, index): StoredMallOrder => {
    // Indexes 7 to 11 map to the numbers 1 to 5, so index 9 gets status 3. The cast hides a
    // mismatch if the status values change.
    const status = (index < 7 ? FINISH.v : index - 6) as MallOrder['status']
    // Ages fall from 60 to 5 days, so higher IDs are newer. Later timestamps subtract at most 4
    // days, which keeps them in the past: the first order is created 60, shipped 59 and finished
    // 56 days ago.
    const age = 60 - index * 5
    return {
      id: index + 1,
      enterprise_id: 1,
      code: `SC${String(202600 + index)}`,
      status,
      end_user_id: 55,
      consignee_name: '张先生',
      consignee_mobile: '13812345678',
      address: '星湖街 218 号',
      full_address: '江苏省苏州市工业园区星湖街 218 号',
      buyer_remark: index % 3 ? '' : '工作日送货，请提前电话联系',
      goods: mall_goods.slice(index % 3, index % 3 + 2).map((goods, itemIndex) => ({ ...goods, num: itemIndex + 1 })),
      created_at: timeDaysAgo(age),
      pay_time: status === WAIT_PAY.v || status === CANCEL.v ? undefined : timeDaysAgo(age, '10:05'),
      first_ship_time: status === SHIPPED.v || status === FINISH.v ? timeDaysAgo(age - 1) : undefined,
      finish_time: status === FINISH.v ? timeDaysAgo(age - 4) : undefined,
      cancel_time: status === CANCEL.v ? timeDaysAgo(age - 1) : undefined,
      del: 2,
    }
  })
  return { mall_goods, mall_order }
}
