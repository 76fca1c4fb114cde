import { identifyCustomer } from '@/app/customer'
import { loadOnce } from '@/behaviors/sending'

interface Owned { end_user_id?: number, enterprise_id?: number }

/** Resolves with the customer's id. Who is not on the order yet is asked; nothing, when they decline. */
export function useOrderCustomer(order: () => Owned | null | undefined) {
  const identify = loadOnce(() => identifyCustomer(order()?.enterprise_id ?? 0))
  return async () => order()?.end_user_id || (await identify())?.userId
}
