import { identifyCustomer } from '@/app/customer'
import { loadOnce } from '@/behaviors/sending'

interface Owned { end_user_id?: number, enterprise_id?: number }

/**
 * Returns a function that resolves with the ID of the order's customer. If the order has none, identifies the customer.
 * Resolves with undefined if they decline.
 */
export function useOrderCustomer(order: () => Owned | null | undefined) {
  const identify = loadOnce(() => identifyCustomer(order()?.enterprise_id ?? 0))
  return async () => order()?.end_user_id || (await identify())?.userId
}
