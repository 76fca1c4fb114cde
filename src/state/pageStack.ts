import { shallowRef } from 'vue'

export interface Page {
  route?: string
  options?: Record<string, string>
  $page?: { options?: Record<string, string> }
}

/** The page on top of the page stack. */
export const getContext = () => getCurrentPages().slice(-1)[0] as Page | undefined
/** The same for what is drawn, which follows it from page to page. */
export const shownPage = shallowRef<Page>()

export const currentRoute = () => getContext()?.route ?? ''
const pageBelow = () => getCurrentPages().slice(-2, -1)[0] as Page & { $vm?: object } | undefined
/** The route and options of the page below the one on top, from which that was opened. */
export const routeBelow = () => pageBelow()?.route ?? ''
export const optionsBelow = () => pageBelow()?.options ?? pageBelow()?.$page?.options ?? {}

/** A way to tell the page below, when it is shown again, whether to load anew: it reads `isRefresh` of itself. */
export function refreshMark() {
  const page = pageBelow()
  return (isRefresh: boolean) => Object.assign(page?.$vm ?? page ?? {}, { isRefresh })
}
