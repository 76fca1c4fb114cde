import 'vue'

/**
 * Attributes that vue-tsc accepts on every component. It reports an error for all others that the component doesn't
 * declare.
 */
declare module 'vue' {
  interface AllowedComponentProps {
    id?: string
    /** Not only a string, because the component `List` has a prop with this name. */
    role?: unknown
    alt?: string
    inputmode?: string
    bounces?: boolean
    onClick?: (event: any) => void
    onLongpress?: (event: any) => void
    onTouchstart?: (event: any) => void
    onTouchmove?: (event: any) => void
    onTouchend?: (event: any) => void
    onMousedown?: (event: any) => void
    onMouseup?: (event: any) => void
    onMouseleave?: (event: any) => void
  }
}
