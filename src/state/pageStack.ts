export interface Page {
  route?: string
  options?: Record<string, string>
  $page?: { options?: Record<string, string> }
}

/** The page on top of the page stack. */
export const getContext = () => getCurrentPages().slice(-1)[0] as Page | undefined
export const currentRoute = () => getContext()?.route ?? ''
export const currentOptions = () => getContext()?.options ?? getContext()?.$page?.options ?? {}
/** The route of the page below the one on top, from which that was opened. */
export const routeBelow = () => (getCurrentPages().slice(-2, -1)[0] as Page | undefined)?.route ?? ''
