import type { ComponentPublicInstance } from 'vue'

/** What a host's own calls know a component by: WeChat its own beneath the framework's, the others the framework's. */
export const nativeOf = (component?: ComponentPublicInstance | null): any => (component as any)?.$scope ?? component
