import { siteInfo } from '@/siteInfo'
import { term } from '@/state/terms'

// The pages behind these URLs aren't part of this repository. `c_n` and `w_n` are the enterprise's terms for "customer"
// and "fault description".

/** Returns the URL of the page on which a customer signs a finished work order. "2" is a fixed part of the path. */
export function getWorkOrderSignUrl(id: string) {
  return `${siteInfo.h5UrlHost}/#/sign/${encodeURIComponent(id)}/2/?c_n=${encodeURIComponent(term('customer.name'))}`
}

/** Returns the URL of the page on which a customer signs a repair order. */
export function getDeviceOrderSignUrl(id: string) {
  const [order, customer, fault] = [id, term('customer.name'), term('workOrder.content')].map(encodeURIComponent)
  return `${siteInfo.h5UrlHost}/#/device_order_sign/${order}/?c_n=${customer}&w_n=${fault}`
}
