import { post } from './endpoint'

/** Operations that list the goods to select, by the type of document that they are selected for. */
export const apiPageMap = {
  stock_in_bill: post('/stock_in_bill/goods_selector'),
  customer_contract: post('/customer_contract/contract_create_goods_selector'),
  work_order_feedback: post('/feedback/goods_selector'),
  produce_bill: post('/produce_bill/goods_selector'),
  produce_project: post('/produce_project/goods_selector'),
  work_order: post('/work_order/goods_selector'),
  new_work_order: post('/new_work_order/goods_selector'),
  matching_template: post('/matching_template/goods_selector'),
  purchase_bill: post('/purchase_bill/goods_selector'),
  purchase_plan: post('/purchase_plan/goods_selector'),
  goods: post('/goods/goods_selector'),
}
