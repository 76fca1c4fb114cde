import { service } from '../../src/enums/service'
import type { MallOrder } from '../../src/types/mall'
import { multiply, sumField } from '../../src/utils/decimal'
import type { Operations } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Context } from '../core/context'
import { paginate } from '../core/query'
import type { StoredMallOrder } from '../records/mall'
import { completeAddress } from './contacts'

// The enterprise's shop, which customers use without an account.

const { WAIT_PAY, WAIT_SHIP, SHIPPED, FINISH, CANCEL } = service.ORDER_STATUS
const statusNames = Object.fromEntries(Object.values(service.ORDER_STATUS).map(({ v, name }) => [v, name]))

function describeOrder({ goods, ...order }: StoredMallOrder): MallOrder {
  const sum = (key: 'selling_money' | 'express_money') => sumField(goods.map(line => ({ money: multiply(line.num, line[key]) })), 'money')
  const [goods_money, express_money] = [sum('selling_money'), sum('express_money')]
  return {
    ...order,
    status_name: statusNames[order.status],
    goods_money,
    express_money,
    money: sumField([{ money: goods_money }, { money: express_money }], 'money'),
    pay_type: service.ORDER_PAY_STATE.OFFLINE.v,
    editAddressAccessible: order.status < SHIPPED.v ? 1 : 2,
    mall_order_goods_relation_list: goods,
    mall_order_express_relation_list: order.first_ship_time
      ? [{ ship_type: service.ORDER_SHIP_TYPE.EXPRESS.v, express_service: { name: '顺丰速运' }, ship_express_number: 'SF1406633312345' }]
      : [],
  }
}

function getOrders({ store, params, enterpriseId }: Context) {
  return store.mall_order.filter(({ enterprise_id, end_user_id, goods }) =>
    enterprise_id === enterpriseId
    && end_user_id === Number(params.end_user_id)
    && (!params.goods_keyword || goods.some(({ name }) => name.includes(params.goods_keyword))))
}

function getOrder(context: Context) {
  const { store, params } = context
  const order = store.mall_order.find(({ id, end_user_id }) =>
    id === Number(params.id) && end_user_id === Number(params.end_user_id))
  return order ?? rejectRequest('订单不存在')
}

function getUnpaidOrder(context: Context) {
  const order = getOrder(context)
  return order.status === WAIT_PAY.v ? order : rejectRequest(`订单${statusNames[order.status]}`)
}

function getShopGoods({ store, enterpriseId }: Context, id: unknown) {
  return store.mall_goods.find(goods => goods.id === Number(id) && goods.enterprise_id === enterpriseId)
}

export const publicOperations: Operations = {
  '/mall_goods/portal_goods_detail': context => ({ data: getShopGoods(context, context.params.id) ?? rejectRequest('商品已下架') }),
  '/mall_goods/shopping_cart': context => ({ data: String(context.params.ids).split(',').flatMap(id => getShopGoods(context, id) ?? []) }),

  '/mall_order/add_order': (context) => {
    const { store, params, enterpriseId, now } = context
    const { goods_list, consignee_name, consignee_mobile, buyer_remark, end_user_id, province_code, city_code, area_code, address } = params
    const goods = (goods_list as { id: number, num: number }[]).map(({ id, num }) => ({
      ...(getShopGoods(context, id) ?? rejectRequest('商品已下架')),
      num,
    }))
    if (!goods.length || goods.some(({ num, stock_num }) => num > Number(stock_num)))
      rejectRequest('商品库存不足')
    const id = Math.max(0, ...store.mall_order.map(order => order.id)) + 1
    const order: StoredMallOrder = {
      id,
      enterprise_id: enterpriseId,
      code: `SC${202599 + id}`,
      status: WAIT_PAY.v,
      end_user_id: Number(end_user_id),
      consignee_name,
      consignee_mobile,
      buyer_remark,
      ...completeAddress({ province_code, city_code, area_code, address }) as Pick<StoredMallOrder, 'address' | 'full_address'>,
      goods,
      created_at: now(),
      del: 2,
    }
    store.mall_order.push(order)
    return { data: describeOrder(order) }
  },
  '/mall_order/pay_order': (context) => {
    Object.assign(getUnpaidOrder(context), { status: WAIT_SHIP.v, voucher: context.params.attachment_list, pay_time: context.now() })
    return {}
  },
  '/mall_order/customer_cancel': (context) => {
    Object.assign(getUnpaidOrder(context), { status: CANCEL.v, cancel_time: context.now() })
    return {}
  },
  '/mall_order/edit_address': (context) => {
    const { consignee_name, consignee_mobile, province_code, city_code, area_code, address } = context.params
    Object.assign(getOrder(context), {
      consignee_name,
      consignee_mobile,
      ...completeAddress({ province_code, city_code, area_code, address }),
    })
    return {}
  },
  '/mall_order/portal_detail': context => ({ data: describeOrder(getOrder(context)) }),
  '/mall_order/portal_list': (context) => {
    const { status } = context.params
    return paginate(
      getOrders(context).filter(order => !status || order.status === Number(status)).reverse().map(describeOrder),
      context.params,
    )
  },
  '/mall_order/portal_statistics': (context) => {
    const count = ({ v }: { v: number }) => getOrders(context).filter(({ status }) => status === v).length
    return { data: {
      wait_pay: count(WAIT_PAY),
      wait_ship: count(WAIT_SHIP),
      shipped: count(SHIPPED),
      finish: count(FINISH),
      cancel: count(CANCEL),
    } }
  },
}
