import type { ComponentPublicInstance } from 'vue'

/** What the host's own calls know a component by: WeChat has one of its own beneath the framework's. */
export function nativeOf(component?: ComponentPublicInstance | null): any {
  let native: unknown = component
  // #ifdef MP-WEIXIN
  native = (component as any)?.$scope ?? component
  // #endif
  return native
}
