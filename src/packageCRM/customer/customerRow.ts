import { usesWeCom } from '@/state/session'
import type { Customer } from '@/types/crm'

/** Ids and names come apart; a name that is missing leaves its tag empty. */
export function tagsOf({ tag_ids, tag_names }: Pick<Customer, 'tag_ids' | 'tag_names'>) {
  const names = (tag_names ?? '').split(',')
  return (tag_ids ?? []).map((id, at) => ({ id, name: names[at] ?? '' }))
}

/** When, by whom and how the customer was last touched. In WeCom only its host may write names. */
export function lastActivity({ last_log }: Pick<Customer, 'last_log'>) {
  if (!last_log)
    return ''
  const person = usesWeCom() ? '' : last_log.operator?.real_name
  return [last_log.created_at.slice(0, 16), person, last_log.operation_name].filter(Boolean).join(' ')
}
