import { getCurrentInstance, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { setPageEnterprise } from '@/state/sender'

/**
 * For customer pages: sets the enterprise that the page belongs to. While it is the current page, requests and uploads
 * are sent for that enterprise, and labels use the enterprise's own `terms`. Call it first in the page's setup. Pass a
 * getter that returns 0 until the id is known.
 */
export function usePageEnterprise(enterpriseId: MaybeRefOrGetter<number | string>, terms: () => Record<string, string> | null | undefined = () => undefined) {
  const page = getCurrentInstance()!.proxy as { $scope?: object }
  // In mini programs, `getCurrentPages` returns the platform's page objects instead of the components.
  for (const key of [page, page.$scope])
    key && setPageEnterprise(key, { id: () => toValue(enterpriseId), terms })
}
