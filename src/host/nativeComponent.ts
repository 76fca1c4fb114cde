import type { ComponentPublicInstance } from 'vue'

/**
 * Returns the component instance that functions such as `uni.createCanvasContext` need: WeChat's instance in the mini
 * program, Vue's on other platforms.
 */
export function getNativeComponent(component?: ComponentPublicInstance | null): any {
  let native: unknown = component
  // #ifdef MP-WEIXIN
  native = (component as any)?.$scope ?? component
  // #endif
  return native
}
