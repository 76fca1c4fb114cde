import { formatAmount } from '@/components/record/pricedLine'
import { textOrNone } from '@/components/selector/recordLines'
import type { Line } from '@/components/selector/recordLines'
import type { Row } from '@/components/selector/selectorTypes'
import { siteInfo } from '@/siteInfo'
import type { Numeric } from '@/utils/decimal'

export const formatCodeAndStandard = (goods?: Row | null) => `${textOrNone(goods?.code)}/${textOrNone(goods?.standard)}`

export const formatStandardAndCode = (goods?: Row | null) => `${textOrNone(goods?.standard)}/${textOrNone(goods?.code)}`

export function createProgressLine(label: string, percent: number, done: Numeric, total: Numeric): Line {
  return { label, progress: [percent, formatAmount(done), formatAmount(total)] }
}

const defaultImage = `${siteInfo.wechatImgRoot}goods-default.png`

export const getGoodsImage = (goods?: Row | null) => ({ image: goods?.avatars?.[0] || defaultImage, fallbackImage: defaultImage })
