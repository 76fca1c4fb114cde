import { siteInfo } from '@/siteInfo'
import { term } from '@/state/terms'

/** The page on which a customer signs a repair order, in the enterprise's words. */
export function signLink(id: string) {
  const [order, customer, fault] = [id, term('customer.name'), term('workOrder.content')].map(encodeURIComponent)
  return `${siteInfo.h5UrlHost}/#/device_order_sign/${order}/?c_n=${customer}&w_n=${fault}`
}
