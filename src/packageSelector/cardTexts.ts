import { orNone } from '@/components/selector/rows'
import type { Line } from '@/components/selector/rows'
import { siteInfo } from '@/siteInfo'
import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

type Row = Record<string, any>

/** Formats a quantity with up to 8 decimals. Returns "0" if it is missing. */
export const amount = (value: Numeric) => String(parseFloatBySystem(value, 8))

export const codeAndSize = (goods?: Row | null) => `${orNone(goods?.code)}/${orNone(goods?.standard)}`

export const sizeAndCode = (goods?: Row | null) => `${orNone(goods?.standard)}/${orNone(goods?.code)}`

export function progressLine(label: string, percent: number, done: Numeric, total: Numeric): Line {
  return { label, progress: [percent, amount(done), amount(total)] }
}

const goodsPicture = `${siteInfo.wechatImgRoot}goods-default.png`

export const pictureOf = (goods?: Row | null) => ({ picture: goods?.avatars?.[0] || goodsPicture, spare: goodsPicture })
