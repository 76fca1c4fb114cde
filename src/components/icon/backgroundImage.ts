import { toBase64 } from '@/utils/base64'

export const toDataUrl = (svg: string) => `data:image/svg+xml;base64,${toBase64(svg)}`

const dataUrls = new Map<string, string>()

/** Returns the data URL of an SVG. Cached, because lists contain the same icons many times. */
export function getDataUrl(svg: string) {
  if (!dataUrls.has(svg))
    dataUrls.set(svg, toDataUrl(svg))
  return dataUrls.get(svg)!
}

/**
 * Returns a style that shows an image as the background of an element. Renders faster than an `image`, but the user
 * can't open or save it.
 */
export function backgroundImage(url: string, size = '100% 100%') {
  return `background-image: url("${url}"); background-position: center; background-size: ${size}; background-repeat: no-repeat`
}
