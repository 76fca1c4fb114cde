import { existsSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'

const load = createRequire(import.meta.url)
const iconFolder = join(dirname(load.resolve('@icon-park/svg')), 'icons')

export const hasIcon = (name = '') => /^[A-Z]\w+$/i.test(name) && existsSync(join(iconFolder, `${name}.js`))

export const green = '#00A578'
export const gray = '#969799'

/** Returns an icon as part of an SVG image. With `secondColor`, it has two colors and `theme` is ignored. */
export function icon(name: string, { x = 0, y = 0, size = 48, color = green, secondColor = 'none', theme = 'outline' } = {}): string {
  const render = load(join(iconFolder, `${name}.js`)).default
  const fill = secondColor === 'none' ? color : [color, secondColor]
  return render({ theme: secondColor === 'none' ? theme : 'two-tone', size, fill, strokeWidth: 3 })
    .replace(/<\?xml.*?\?>/, '')
    .replace('<svg ', `<svg x="${x}" y="${y}" `)
}

export function svg(width: number, height: number, ...parts: string[]) {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${parts.join('')}</svg>`
}

export function gradient(id: string, from: string, to: string, direction = 'x1="0" y1="0" x2="1" y2="1"') {
  return `<linearGradient id="${id}" ${direction}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`
}

export function text(content: string, x: number, y: number, size: number, color = '#fff', attributes = '') {
  return `<text x="${x}" y="${y}" font-size="${size}" fill="${color}" font-family="PingFang SC,Noto Sans CJK SC,Microsoft YaHei,sans-serif" ${attributes}>${content}</text>`
}

/** Returns a hash of the name. Images use it to select colors and positions that stay the same after a restart. */
export const hashName = (name: string) => [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) >>> 0, 7)
