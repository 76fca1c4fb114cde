import type { Condition } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { CardLine } from '@/types/card'
import type { RightsTree } from '@/types/user'

/** What is asked of the backend; later parts win. "All", "none" and an empty text are never sent; an empty list is. */
export function makeCondition(...parts: (object | undefined)[]): Condition {
  return Object.fromEntries(Object.entries(Object.assign({ del: Enums.BOOL.NO.v }, ...parts)).filter(([, value]) => value))
}

const ofOneTab = ['status', 'pageNo', 'pageSize', 'pause', 'cancel', 'audit_reject', 'node_timeout', 'is_timeout']

/** The same question without what tells the tabs apart. */
export function tabCondition(condition: Condition): Condition {
  return Object.fromEntries(Object.entries(condition).filter(([key]) => !ofOneTab.includes(key)))
}

const wages = ['工资', '工资单价']

/** Who may not see wages gets cards without the lines of these names. */
export function hideWages(lines: CardLine[], role?: RightsTree | null) {
  if (!role || role.produce?.viewCraftWages)
    return lines
  const hidden = wages.map(wage => lines.findIndex(({ label }) => label === wage))
  return lines.filter((_, at) => !hidden.includes(at))
}
