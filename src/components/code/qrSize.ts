/** How many bytes the codes hold at the highest correction, from the smallest code on. */
const room = [7, 14, 24, 34, 44, 58, 64, 84, 98, 119, 137, 155, 177, 194, 220, 250, 280, 310, 338, 382]

/** The smallest code has 21 squares on a side, each next one 4 more; the white edge takes another 4 at both ends. */
function squaresOf(text: string) {
  const bytes = encodeURIComponent(text).replace(/%../g, ' ').length
  return 21 + 4 * room.filter(held => held < bytes).length + 8
}

/** The side of a text's code in pixels, about a third of the screen or more: each square takes whole ones, or scanners can't read it. */
export function sideOf(text: string) {
  const squares = squaresOf(text)
  return squares * Math.max(3, Math.floor(180 / squares))
}
