import { getCurrentInstance, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { openToCustomers } from '@/state/sender'

/**
 * Says whose customers look at the page. While it is on top, its requests and uploads go out for this enterprise, and it
 * shows the enterprise's own words, as far as `terms` hands them over. Belongs at the top of the page's own setup; an
 * enterprise that only the first answer tells is 0 until then.
 */
export function usePublicContext(enterpriseId: MaybeRefOrGetter<number | string>, terms: () => Record<string, string> | null | undefined = () => undefined) {
  const page = getCurrentInstance()!.proxy as { $scope?: object }
  // The page stack holds the component, in a mini program the platform's page.
  for (const held of [page, page.$scope])
    held && openToCustomers(held, { id: () => toValue(enterpriseId), terms })
}
