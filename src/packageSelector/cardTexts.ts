import { textOrNone } from '@/components/selector/recordLines'
import type { Line } from '@/components/selector/recordLines'
import type { Row } from '@/components/selector/selectorTypes'
import { siteInfo } from '@/siteInfo'
import type { Numeric } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/** Formats a quantity or price with up to 8 decimals. Returns "0" if it is missing. */
export const formatAmount = (value: Numeric) => String(parseFloatBySystem(value, 8))

export const formatCodeAndStandard = (goods?: Row | null) => `${textOrNone(goods?.code)}/${textOrNone(goods?.standard)}`

export const formatStandardAndCode = (goods?: Row | null) => `${textOrNone(goods?.standard)}/${textOrNone(goods?.code)}`

export function createProgressLine(label: string, percent: number, done: Numeric, total: Numeric): Line {
  return { label, progress: [percent, formatAmount(done), formatAmount(total)] }
}

const defaultImage = `${siteInfo.wechatImgRoot}goods-default.png`

export const getGoodsImage = (goods?: Row | null) => ({ image: goods?.avatars?.[0] || defaultImage, fallbackImage: defaultImage })
