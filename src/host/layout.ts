import type { ComponentInternalInstance } from 'vue'

/** Whether a part of a component is on the screen, or no further than `margin` below it. */
export function isInSight(component: ComponentInternalInstance | null, selector: string, margin = 0) {
  return new Promise<boolean>((resolve) => {
    uni.createSelectorQuery().in(component?.proxy).select(selector).boundingClientRect((box) => {
      const { top = 0, height = 0 } = (box ?? {}) as UniApp.NodeInfo
      resolve(height > 0 && top < uni.getSystemInfoSync().windowHeight + margin)
    }).exec()
  })
}
