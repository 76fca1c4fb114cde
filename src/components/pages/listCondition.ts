import type { Condition } from '@/components/filterPanel/types'
import { Enums } from '@/enums'
import type { CardLine } from '@/types/card'
import type { RightsTree } from '@/types/user'

interface Question {
  page: object
  keyword: string
  /** The page's own additions. */
  hook?: (condition: Condition) => Condition
  /** What the filter asks for, read after the hook, which may write into it. */
  searchData: () => Condition
}

/** What is asked of the backend. "All", "none" and an empty text are never sent; an empty list is. */
export function makeCondition({ page, keyword, hook = condition => condition, searchData }: Question): Condition {
  const own = hook({ ...page, del: Enums.BOOL.NO.v, keyword })
  return Object.fromEntries(Object.entries({ ...own, ...searchData() }).filter(([, value]) => value))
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
