import type { ComponentPublicInstance } from 'vue'

/** Returns the component for the platform's API. In the mini program, that is WeChat's instance, not Vue's. */
export function getNativeComponent(component?: ComponentPublicInstance | null): any {
  let native: unknown = component
  // #ifdef MP-WEIXIN
  native = (component as any)?.$scope ?? component
  // #endif
  return native
}
