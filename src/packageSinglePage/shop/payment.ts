import { mallCustomerCancel } from '@/api/publicPortal'
import { askAndSend } from '@/behaviors/sending'
import { openPage } from '@/behaviors/pageChannel'
import { IsEditBack } from '@/state/changes'
import { showError } from '@/state/messages'
import { write } from '@/utils/storage'
import type { MallSettings } from './settings'

/** What a customer does with an order that is not paid yet, from its card and on its page. */

export const withoutPayment = '当前商城未设置支付方式，请联系管理员'

export function openPayment({ offline_pay }: MallSettings, start: object, source?: 'orderList') {
  // Tells the order's page how far back the customer goes from there.
  if (offline_pay && source)
    write('paymentSource', source)
  if (offline_pay)
    openPage('/packageSinglePage/portal/sendRepair/SendRepairPay', { param: { isMall: true, ...start } })
  else
    showError(withoutPayment)
}

export function cancelOrder(id: number, end_user_id: number) {
  return askAndSend({ title: '友情提示', content: '确定要取消该订单吗?', confirmText: '确定', done: '取消订单成功' }, async () => {
    await mallCustomerCancel({ id, end_user_id })
    IsEditBack('mall_order', id)
  })
}
