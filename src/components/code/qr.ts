import { encode, renderSVG } from 'uqr'
import { renderImage } from '@/host/canvas'

/** With level H, the code stays readable if up to 30% of it is damaged. Scanners need the white border. */
const options = { ecc: 'H', border: 4 } as const

/**
 * Returns the text as a QR code in SVG, and its side length in px. Each square of the code is a whole number of pixels
 * wide, otherwise it would be blurred.
 */
export function createQrSvg(text: string) {
  let squareCount = 0
  const svg = renderSVG(text, { ...options, pixelSize: 1, onEncoded: ({ size }) => { squareCount = size } })
  return { svg, side: squareCount * Math.max(3, Math.floor(180 / squareCount)) }
}

/** Renders the text as a QR code and returns the image path. */
export function renderQrCode(text: string) {
  const { size, data } = encode(text, options)
  const squareSize = 10
  return renderImage(undefined, {
    layout: () => ({ width: size * squareSize, height: size * squareSize }),
    draw(context) {
      context.fillStyle = '#000'
      data.forEach((row, y) =>
        row.forEach((isDark, x) => isDark && context.fillRect(x * squareSize, y * squareSize, squareSize, squareSize)))
    },
  })
}
