/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly [name: `VITE_${string}`]: string | undefined
}

declare module 'virtual:routes' {
  /** Every route of this build, without the leading "/". */
  export const routes: string[]
}

declare module 'uview-plus' {
  export function mount$u(): void
  export function setConfig(settings: { config?: Record<string, unknown>, props?: Record<string, unknown>, color?: Record<string, string> }): void
}

declare module 'uview-plus/libs/mixin/mixin.js' {
  import type { ComponentOptions } from 'vue'

  export const mixin: ComponentOptions
}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'

  const component: DefineComponent<Record<string, unknown>, Record<string, unknown>, any>
  export default component
}

/** The mini program's own global, for the little that the framework does not offer. */
declare const wx: any
