export interface Page {
  route?: string
  options?: Record<string, string>
  $page?: { options?: Record<string, string> }
}

/** The page on top of the page stack. */
export const getContext = () => getCurrentPages().slice(-1)[0] as Page | undefined
export const currentRoute = () => getContext()?.route ?? ''
export const currentOptions = () => getContext()?.options ?? getContext()?.$page?.options ?? {}
