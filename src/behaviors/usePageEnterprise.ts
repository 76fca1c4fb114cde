import { getCurrentInstance, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { setPageEnterprise } from '@/state/sender'

/**
 * Sets the enterprise of a customer page. Shared components on the page then load and upload data for it, and show its
 * own `terms`. Requests with `postPublic` don't contain it. Call the function first in the page's setup. If only a
 * response contains the ID, pass a getter that returns 0 until then.
 */
export function usePageEnterprise(enterpriseId: MaybeRefOrGetter<number | string>, terms: () => Record<string, string> | null | undefined = () => undefined) {
  const page = getCurrentInstance()!.proxy as { $scope?: object }
  // In mini programs, `getCurrentPages` returns the platform's page objects instead of the components.
  for (const key of [page, page.$scope])
    key && setPageEnterprise(key, { id: () => toValue(enterpriseId), terms })
}
