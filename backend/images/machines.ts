/*
 * Draws machines as SVG scenes for photos of goods and devices. Small helpers return markup for
 * boxes, discs, control panels and arms, and `shapes` combines them into one list per machine.
 * `renderMachine` places such a list, or an icon if there is none, in front of a wall and a floor.
 * Elements that come later in a list cover earlier ones, so the order within a list is part of the
 * drawing.
 */
import { gradient, hashName, icon, svg } from './svg'

const body = '#FFFFFF'
const side = '#D3DDE0'
const dark = '#4A5B63'
const glass = '#9FD8E6'
const accent = '#00A578'

/**
 * `x` and `y` are the top left corner. A radius of half the height gives round ends, as for the
 * tank with a height of 62 and a radius of 31.
 */
function box(x: number, y: number, width: number, height: number, fill: string, radius = 6) {
  return `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`
}
const disc = (x: number, y: number, radius: number, fill: string) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`

/**
 * Draws a control panel with a screen and two buttons, 40 wide and 64 high. The parts are placed
 * relative to its corner: 6 + 28 + 6 fills the width, so the screen is centered.
 */
function panel(x: number, y: number) {
  return box(x, y, 40, 64, dark)
    + box(x + 6, y + 7, 28, 20, glass, 2)
    + disc(x + 12, y + 40, 4, accent)
    + disc(x + 26, y + 40, 4, '#EE6A5B')
}

/**
 * `from` and `to` are "x y" pairs that go into the path as text. The round ends extend beyond
 * these points by half the width, so that the segments of an arm overlap at its joints.
 */
function beam(from: string, to: string, width = 26, fill = '#F2A33A') {
  return `<path d="M${from}L${to}" stroke="${fill}" stroke-width="${width}" stroke-linecap="round"/>`
}

/** Drawings of machines. They stand on the floor at about y = 316. */
const shapes: Record<string, string[]> = {
  machiningCenter: [box(70, 120, 240, 196, body, 14), box(70, 120, 240, 26, accent, 14), box(100, 166, 140, 104, dark), box(108, 174, 124, 88, glass, 3), box(160, 174, 20, 44, side, 2), panel(256, 170), box(84, 292, 212, 24, side, 4)],
  horizontalMachine: [box(40, 160, 190, 156, body, 14), box(216, 120, 140, 196, side, 14), box(64, 186, 130, 86, dark), box(72, 194, 114, 70, glass, 3), box(216, 120, 140, 24, accent, 14), panel(276, 170), disc(246, 240, 18, dark)],
  gantry: [box(60, 110, 44, 206, side), box(296, 110, 44, 206, side), box(48, 96, 304, 48, body, 10), box(170, 84, 60, 110, accent, 8), box(190, 194, 20, 34, dark, 3), box(104, 262, 192, 40, dark), box(130, 238, 120, 24, body, 3)],
  laser: [box(30, 196, 340, 120, body, 14), box(30, 196, 340, 22, accent, 10), box(60, 232, 210, 54, dark), box(68, 240, 194, 38, glass, 3), box(130, 160, 26, 78, side, 4), panel(300, 130), box(316, 194, 8, 20, dark, 0)],
  robot: [box(120, 284, 150, 32, dark), disc(195, 268, 32, '#F2A33A'), beam('195 262', '150 170'), disc(150, 170, 20, dark), beam('150 170', '252 128', 22), disc(252, 128, 15, dark), beam('252 128', '282 176', 14), box(268, 176, 28, 16, dark, 3)],
  line: [box(30, 240, 340, 26, dark, 13), ...[60, 130, 200, 270, 340].map(x => disc(x, 253, 8, side) + box(x - 4, 266, 8, 50, side, 0)), box(60, 196, 54, 44, '#D9A66B', 4), box(172, 196, 54, 44, '#D9A66B', 4), box(284, 196, 54, 44, '#D9A66B', 4), box(140, 110, 120, 54, body, 8), box(140, 110, 120, 16, accent, 8), box(190, 164, 18, 30, dark, 2)],
  station: [box(80, 230, 240, 20, dark), box(96, 250, 14, 66, side, 0), box(290, 250, 14, 66, side, 0), box(110, 110, 120, 120, body, 10), box(124, 126, 92, 62, glass, 4), box(110, 206, 120, 24, accent, 4), panel(252, 160)],
  press: [box(60, 110, 56, 206, side, 10), box(284, 110, 56, 206, side, 10), box(60, 110, 280, 60, accent, 10), box(116, 176, 168, 30, dark, 4), box(130, 206, 140, 14, side, 2), box(100, 250, 200, 66, body, 6)],
  tank: [box(50, 232, 300, 62, accent, 31), disc(100, 306, 14, dark), disc(300, 306, 14, dark), box(90, 150, 130, 82, body, 8), disc(126, 190, 24, dark), disc(126, 190, 9, side), box(236, 176, 70, 56, dark, 8)],
  motor: [box(90, 170, 170, 120, dark, 16), ...[110, 136, 162, 188, 214].map(x => box(x, 180, 8, 100, '#6B7E87', 2)), box(260, 190, 30, 80, side, 6), box(290, 218, 56, 22, '#B8C3C7', 4), box(120, 146, 70, 28, accent, 6), box(100, 290, 150, 16, side, 3)],
}

/** Renders a photo of goods or a device: the machine with this name, otherwise the icon with this name. */
export function renderMachine(name: string) {
  // The hash gives a name the same pair of colors each time. The pair matters only for the icon,
  // since drawn machines have their own colors. The index must not be negative, or there would be
  // no pair to unpack.
  const [tone, light] = [['#2C6E63', '#BFE8DB'], ['#34608F', '#CFE2F7'], ['#8A5A2B', '#FBE3CC']][hashName(name) % 3]
  // The wall, the floor from y = 300 and the shadow come first, so that the machine stands in
  // front of them. An icon of size 220 at x = 90 leaves 90 on both sides of the 400 wide image.
  return svg(
    400,
    400,
    `<defs>${gradient('wall', '#E6EEF0', '#CCD9DD', 'x1="0" y1="0" x2="0" y2="1"')}</defs>`,
    '<rect width="400" height="400" fill="url(#wall)"/><path d="M0 300H400V400H0z" fill="#B9C7CC"/><ellipse cx="200" cy="318" rx="170" ry="16" fill="#97A6AC"/>',
    ...shapes[name] ?? [icon(name, { x: 90, y: 88, size: 220, color: tone, secondColor: light })],
  )
}

/**
 * Lets `renderImage` check a name before it calls `renderMachine`, which would otherwise ask for
 * an icon of that name without knowing whether it exists.
 */
export const hasShape = (name: string) => name in shapes
