import { term } from '@/state/terms'
import type { CardLine } from '@/types/card'
import type { CheckedObject, TaskObject } from '@/types/inspection'

/** What a task or a plan tells of a machine or product. */
export interface ShownObject extends CheckedObject {
  content_items?: TaskObject['content_items']
  /** Of a plan: what it is, and the path of its category. */
  typeName?: 'device' | 'single'
  type?: string
}

/** `type` is that of a task; the rows of a plan say for themselves what they are. */
export function describeObject({ name, goods, avatars, standard, code, resp_user, typeName, type: category }: ShownObject, type?: number) {
  const isProduct = type !== undefined && type !== 1
  const kind = type === undefined ? typeName : isProduct ? 'single' : 'device'
  const line = (word: string, value?: string): CardLine => ({ label: kind && term(`${kind}.name`) + word, value, type: 'txt' })
  return {
    name: isProduct ? goods?.name : name,
    picture: [isProduct ? goods?.avatars : avatars].flat()[0],
    lines: [
      line('规格', standard),
      line('编号', code),
      ...type === undefined && category ? [line('类别', category)] : [],
      ...resp_user ? [{ label: '负责人', value: resp_user, type: 'user' }] : [],
    ],
  }
}
