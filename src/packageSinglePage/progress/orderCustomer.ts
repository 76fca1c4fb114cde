import { identifyCustomer } from '@/app/portalUser'
import { loadOnce } from '@/behaviors/sending'
import type { WorkflowOrder } from '@/types/progress'

/**
 * Returns a function that resolves with the ID of the order's customer. If the order doesn't contain it, identifies the
 * customer. Resolves with undefined if they decline or can't be identified.
 */
export function useOrderCustomer(getOrder: () => Pick<WorkflowOrder, 'end_user_id' | 'enterprise_id'> | null | undefined) {
  const identify = loadOnce(() => identifyCustomer(getOrder()?.enterprise_id ?? 0))
  return async () => getOrder()?.end_user_id || (await identify())?.userId
}
