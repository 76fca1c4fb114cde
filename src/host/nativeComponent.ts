import type { ComponentPublicInstance } from 'vue'

/** Returns the component that the platform's API expects. In the mini program, that is WeChat's own instance instead of Vue's. */
export function getNativeComponent(component?: ComponentPublicInstance | null): any {
  let native: unknown = component
  // #ifdef MP-WEIXIN
  native = (component as any)?.$scope ?? component
  // #endif
  return native
}
