import { encode, renderSVG } from 'uqr'
import { renderImage } from '@/host/canvas'

/** Up to 30% of a code may be dirty or torn; scanners find it by the white edge. */
const options = { ecc: 'H', border: 4 } as const

/** A text as a code to scan, and its side in pixels, a third of the screen or more: each square takes whole ones, or it would blur. */
export function codeOf(text: string) {
  let squares = 0
  const svg = renderSVG(text, { ...options, pixelSize: 1, onEncoded: ({ size }) => { squares = size } })
  return { svg, side: squares * Math.max(3, Math.floor(180 / squares)) }
}

/** Draws the code of a text; answers the path of the picture. */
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
