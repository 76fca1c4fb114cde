import type { CheckItem } from '@/types/common'
import { isNull } from '@/utils/util'

/** What counts as normal, one line per limit: a limit of 0 is one, too. */
export function promptText(rows: CheckItem['promptArr'] = []) {
  const heading = `${rows.slice(0, 2).map(({ label }) => label).join('、')}：`
  return [heading, ...rows.map(({ label, value }) => `${label}：${isNull(value) ? '无' : value}`)].join('\n')
}
