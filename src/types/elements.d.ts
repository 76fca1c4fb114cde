import 'vue'

/**
 * Attributes that every built-in and custom component accepts. For all others that a component doesn't declare, vue-tsc
 * reports an error.
 */
declare module 'vue' {
  interface AllowedComponentProps {
    id?: string
    role?: string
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
