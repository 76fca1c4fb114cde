import { shallowRef } from 'vue'

export interface Page {
  route?: string
  options?: Record<string, string>
  $page?: { options?: Record<string, string> }
}

/** Returns the current page. */
export const getContext = () => getCurrentPages().slice(-1)[0] as Page | undefined
/** The current page, as a ref for components. */
export const currentPage = shallowRef<Page>()

export const currentRoute = () => getContext()?.route ?? ''
const previousPage = () => getCurrentPages().slice(-2, -1)[0] as Page & { $vm?: object } | undefined
/** Route of the previous page, from which the current one was opened. */
export const previousRoute = () => previousPage()?.route ?? ''
export const previousOptions = () => previousPage()?.options ?? previousPage()?.$page?.options ?? {}

/**
 * Returns a function that sets `isRefresh` on the previous page. That page can read the field in `onShow` to reload.
 * Call `getRefreshMarker` while the current page is still open.
 */
export function getRefreshMarker() {
  const page = previousPage()
  return (isRefresh: boolean) => Object.assign(page?.$vm ?? page ?? {}, { isRefresh })
}
