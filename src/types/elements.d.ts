import 'vue'

/** What every element of the platform takes besides its own properties. Nothing else may be handed to one, nor to a component. */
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
