import { multiply, wholePercent } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

type Row = Record<string, any>

/** A craft with the quantity that is planned of it: its share in each piece of the bill. */
export function withPlan(row: Row) {
  const [valid_num, num] = [row.valid_num, row.num].map(value => parseFloatBySystem(value, 8))
  const ratio = row.ratio ? parseFloatBySystem(row.ratio, 5) : row.ratio
  const numberRatio = parseFloatBySystem(multiply(ratio, num), 8)
  return { valid_num, num, ratio, numberRatio, progress: wholePercent(valid_num, numberRatio) }
}
