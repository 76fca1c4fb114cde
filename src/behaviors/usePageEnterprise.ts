import { getCurrentInstance, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { setPageEnterprise } from '@/state/sender'

/**
 * Sets the enterprise of a customer page. Shared components on the page then load and upload data for this enterprise,
 * and show its `terms`. `postPublic` doesn't send the enterprise, so pass `enterprise_id` as a parameter.
 *
 * Call this function first in the page's setup. If the page gets the ID from a response, pass a getter that returns 0
 * until the response has arrived. Pass 0 for a page without an enterprise. Otherwise, it would use the enterprise of
 * the previous customer page.
 */
export function usePageEnterprise(
  enterpriseId: MaybeRefOrGetter<number | string>,
  terms: () => Record<string, string> | null | undefined = () => undefined,
) {
  const page = getCurrentInstance()!.proxy as { $scope?: object }
  // In mini programs, `getCurrentPages` returns the platform's page objects instead of the components.
  for (const key of [page, page.$scope])
    key && setPageEnterprise(key, { id: () => toValue(enterpriseId), terms })
}
