import { encode, renderSVG } from 'uqr'
import { renderImage } from '@/host/canvas'

/** With level H, the code stays readable if up to 30% of it is damaged. Scanners need the white border. */
const options = { ecc: 'H', border: 4 } as const

/**
 * Returns the text as a QR code in SVG, and its side length in px. Each square of the code is a whole number of pixels
 * wide, otherwise it would be blurred.
 */
export function codeOf(text: string) {
  let squares = 0
  const svg = renderSVG(text, { ...options, pixelSize: 1, onEncoded: ({ size }) => { squares = size } })
  return { svg, side: squares * Math.max(3, Math.floor(180 / squares)) }
}

/** Renders the text as a QR code and returns the image path. */
export function codePicture(text: string) {
  const { size, data } = encode(text, options)
  const square = 10
  return renderImage(undefined, {
    layout: () => ({ width: size * square, height: size * square }),
    draw(pen) {
      pen.fillStyle = '#000'
      data.forEach((row, y) => row.forEach((isDark, x) => isDark && pen.fillRect(x * square, y * square, square, square)))
    },
  })
}
