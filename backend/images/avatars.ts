/*
 * Draws avatars as SVG from a few fixed palettes. A hash of the name selects the colors and the
 * hair style, so no choice has to be stored.
 */
import { hashName, svg } from './svg'

const skins = ['#F6CFB2', '#F1C19C', '#E8B48C']
const hairs = ['#2F2A2A', '#4A3728', '#1F2430']
const shirts = ['#00A578', '#3C8CF0', '#5B6B7B', '#F2994A', '#2D9CDB']
const backgrounds = ['#D9F2EA', '#DDEBFB', '#FCEBDD', '#E8E6F7']

/** Renders the default avatar. */
export function renderDefaultAvatar() {
  return svg(
    200,
    200,
    '<rect width="200" height="200" fill="#E3EFEB"/>',
    '<circle cx="100" cy="80" r="36" fill="#A9CFC2"/>',
    '<path d="M32 200a68 62 0 0 1 136 0z" fill="#A9CFC2"/>',
  )
}

/** Renders an avatar. The same name always returns the same face. */
export function renderAvatar(name: string) {
  const seed = hashName(`face${name}`)
  // Each shift uses other bits of the hash, so the choices vary separately. For the seed 21 and
  // the shift 3, 21 >>> 3 is 2, which selects the third color. `>>>` also keeps the index from
  // being negative.
  const pick = (list: string[], shift: number) => list[(seed >>> shift) % list.length]
  const hair = pick(hairs, 3)
  // Drawn before the body and the face, so that it hangs behind them. It appears only if the seed
  // is divisible by 3.
  const longHair = `<path d="M62 150V84a38 38 0 0 1 76 0v66z" fill="${hair}"/>`
  return svg(
    200,
    200,
    `<rect width="200" height="200" fill="${pick(backgrounds, 1)}"/>`,
    seed % 3 ? '' : longHair,
    `<path d="M30 200a70 56 0 0 1 140 0z" fill="${pick(shirts, 5)}"/>`,
    `<path d="M84 120h32v26a16 14 0 0 1-32 0z" fill="${pick(skins, 7)}"/>`,
    `<ellipse cx="100" cy="92" rx="33" ry="38" fill="${pick(skins, 7)}"/>`,
    `<path d="M65 92a35 42 0 0 1 70 0q-8-24-30-26-26 0-40 26z" fill="${hair}"/>`,
    '<circle cx="88" cy="95" r="3.4" fill="#333"/><circle cx="112" cy="95" r="3.4" fill="#333"/><path d="M90 110q10 8 20 0" fill="none" stroke="#B5694F" stroke-width="3" stroke-linecap="round"/>',
  )
}
