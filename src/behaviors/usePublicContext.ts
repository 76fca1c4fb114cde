import { getCurrentInstance, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { openToCustomers } from '@/state/sender'

/**
 * Makes the page one for customers, who open it by a code. Until it closes, its requests and uploads go out for this
 * enterprise and without a token, and none of their answers leads to the sign-in page. Belongs at the top of the page's
 * own setup; an enterprise that only the first answer tells is 0 until then.
 */
export function usePublicContext(enterpriseId: MaybeRefOrGetter<number | string>) {
  const page = getCurrentInstance()!.proxy as { $scope?: object }
  // The page stack holds the component, in a mini program the platform's page.
  for (const held of [page, page.$scope])
    held && openToCustomers(held, () => toValue(enterpriseId))
}
