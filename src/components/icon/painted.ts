import { toBase64 } from '@/utils/base64'

export const addressOf = (svg: string) => `data:image/svg+xml;base64,${toBase64(svg)}`

const addresses = new Map<string, string>()

/** The address of an SVG drawing; lists ask for the same few again and again. */
export function drawn(svg: string) {
  if (!addresses.has(svg))
    addresses.set(svg, addressOf(svg))
  return addresses.get(svg)!
}

/** The style that paints a picture on a plain view: much lighter than an `image`, where nobody has to open or save it. */
export function painted(url: string, size = '100% 100%') {
  return `background-image: url("${url}"); background-position: center; background-size: ${size}; background-repeat: no-repeat`
}
