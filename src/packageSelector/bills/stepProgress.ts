import type { Row } from '@/components/selector/selectorTypes'
import { getWholePercent, multiply } from '@/utils/decimal'
import { parseFloatBySystem } from '@/utils/number'

/**
 * Returns the quantities and the progress of a production step. `numberRatio` is the planned quantity of the step: the
 * quantity of the production order, multiplied by the step's ratio.
 */
export function getStepProgress(row: Row) {
  const [valid_num, num] = [row.valid_num, row.num].map(value => parseFloatBySystem(value, 8))
  const ratio = row.ratio ? parseFloatBySystem(row.ratio, 5) : row.ratio
  const numberRatio = parseFloatBySystem(multiply(ratio, num), 8)
  return { valid_num, num, ratio, numberRatio, progress: getWholePercent(valid_num, numberRatio) }
}
