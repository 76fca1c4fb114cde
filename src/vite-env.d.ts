/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

declare module 'virtual:routes' {
  /** Every route of this build, without the leading "/". */
  export const routes: string[]
}

declare module '@dcloudio/uni-h5' {
  /** Takes the page on top off the stack. */
  export function removeLastPage(): void
}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'

  const component: DefineComponent<Record<string, unknown>, Record<string, unknown>, any>
  export default component
}

/** The mini program's own globals, for the little that the framework does not offer. */
declare const wx: any
declare const requirePlugin: (name: string) => any
