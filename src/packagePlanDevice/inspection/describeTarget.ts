import { term } from '@/state/terms'
import type { CardLine } from '@/types/card'
import type { CheckedTarget, TaskTarget } from '@/types/inspection'

/** Device or product in a maintenance task or plan. */
export interface DisplayedTarget extends CheckedTarget {
  content_items?: TaskTarget['content_items']
  /** Only set for plans. */
  typeName?: 'device' | 'single'
  /** Category. Only set for plans. */
  type?: string
}

/**
 * Returns the name, photo and lines of a card. `type` is the type of the task (1: device, 2: product), or undefined for
 * plans.
 */
export function describeTarget(
  { name, goods, avatars, standard, code, resp_user, typeName, type: category }: DisplayedTarget,
  type?: number,
) {
  const isProduct = type !== undefined && type !== 1
  const kind = type === undefined ? typeName : isProduct ? 'single' : 'device'
  const line = (suffix: string, value?: string): CardLine => ({ label: kind && term(`${kind}.name`) + suffix, value, type: 'txt' })
  return {
    name: isProduct ? goods?.name : name,
    photo: [isProduct ? goods?.avatars : avatars].flat()[0],
    lines: [
      line('规格', standard),
      line('编号', code),
      ...type === undefined && category ? [line('类别', category)] : [],
      ...resp_user ? [{ label: '负责人', value: resp_user, type: 'user' }] : [],
    ],
  }
}
