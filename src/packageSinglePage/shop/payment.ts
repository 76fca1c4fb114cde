import { mallCustomerCancel } from '@/api/publicPortal'
import { confirmAndSend, loadOnce } from '@/behaviors/sending'
import { openPage } from '@/behaviors/pageChannel'
import { IsEditBack } from '@/state/changes'
import { showError } from '@/state/messages'
import type { MallOrder } from '@/types/mall'
import { urlEncode } from '@/utils/text'
import { loadShopSettings } from './settings'

/** Payment and cancellation of shop orders. */

export const noPaymentMessage = '当前商城未设置支付方式，请联系管理员'

interface PaymentParams { mallOrderId: number, end_user_id: number, enterprise_id?: number }

/** `paymentType` is only set if the customer has just placed the order. */
export function getPaymentUrl(order: PaymentParams & { paymentType?: 'orderType' }) {
  return `/packageSinglePage/portal/sendRepair/SendRepairPay?${urlEncode({ ...order })}`
}

/**
 * Whether the order belongs to a different enterprise than `enterprise_id`, for example because of a wrong link. The
 * customer must not pay then, because the wrong enterprise would get the money.
 */
export function isOtherEnterprise(order: MallOrder | undefined, enterprise_id: number | string) {
  return Boolean(order?.enterprise_id && Number(enterprise_id) && Number(order.enterprise_id) !== Number(enterprise_id))
}

export const otherEnterpriseMessage = '打开此页的链接与订单的商家不一致，为保障资金安全不能支付。请从下单的商城重新打开订单'

export const openPayment = loadOnce(
  async (order: PaymentParams) => (await loadShopSettings(order.enterprise_id)).offline_pay ? getPaymentUrl(order) : '',
  url => url ? openPage(url) : showError(noPaymentMessage),
)

export function cancelOrder(id: number, end_user_id: number) {
  return confirmAndSend({
    title: '友情提示',
    content: '确定要取消该订单吗?',
    confirmText: '确定',
    cancelText: '暂不取消',
    successMessage: '取消订单成功',
  }, async () => {
    await mallCustomerCancel({ id, end_user_id })
    IsEditBack('mall_order')
  })
}
