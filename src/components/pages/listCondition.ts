import type { Condition } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { CardLine } from '@/types/card'
import type { PermissionTree } from '@/types/user'

/**
 * Merges the request parameters of a list; later arguments win. By default, excludes deleted records. Omits falsy
 * values, which mean "all" or "none", but keeps empty arrays.
 */
export function makeCondition(...parts: (object | undefined)[]): Condition {
  return Object.fromEntries(Object.entries(Object.assign({ del: Enums.BOOL.NO.v }, ...parts)).filter(([, value]) => value))
}

const tabParams = ['status', 'pageNo', 'pageSize', 'pause', 'cancel', 'audit_reject', 'node_timeout', 'is_timeout']

/** Removes the parameters that select a tab or a page, so that the backend can count the rows of all tabs. */
export function toTabCountCondition(condition: Condition): Condition {
  return Object.fromEntries(Object.entries(condition).filter(([key]) => !tabParams.includes(key)))
}

const wageLabels = ['工资', '工资单价']

/**
 * Removes the wages from a card if the user has no permission to see them. Only removes the first line with each label.
 */
export function hideWages(lines: CardLine[], role?: PermissionTree | null) {
  if (!role || role.produce?.viewCraftWages)
    return lines
  const hidden = wageLabels.map(wage => lines.findIndex(({ label }) => label === wage))
  return lines.filter((_, index) => !hidden.includes(index))
}
