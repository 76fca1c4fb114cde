/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

declare module 'virtual:routes' {
  /** Routes of all pages in this build, without a leading "/". */
  export const routes: string[]
}

declare module '@dcloudio/uni-h5' {
  /** Removes the current page from the page stack. */
  export function removeLastPage(): void
}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'

  const component: DefineComponent<Record<string, unknown>, Record<string, unknown>, any>
  export default component
}

/** WeChat's own API, for functions that the framework doesn't support. */
declare const wx: any
declare const requirePlugin: (name: string) => any
