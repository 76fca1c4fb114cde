import { getCurrentInstance, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { setPageEnterprise } from '@/state/sender'

/**
 * Sets the enterprise of a customer page. While the user is on this page, requests and uploads are sent for the
 * enterprise, and labels use its own `terms`. Call it first in the page's setup. If only a response contains the ID,
 * pass a getter that returns 0 until then.
 */
export function usePageEnterprise(enterpriseId: MaybeRefOrGetter<number | string>, terms: () => Record<string, string> | null | undefined = () => undefined) {
  const page = getCurrentInstance()!.proxy as { $scope?: object }
  // In mini programs, `getCurrentPages` returns the platform's page objects instead of the components.
  for (const key of [page, page.$scope])
    key && setPageEnterprise(key, { id: () => toValue(enterpriseId), terms })
}
