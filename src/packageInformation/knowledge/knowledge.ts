import type { CardLine } from '@/types/card'
import type { Knowledge } from '@/types/message'
import { tools } from '@/utils/tools'

export function categoryName({ big_category, small_category }: Partial<Knowledge>) {
  return [big_category?.name, small_category?.name].filter(Boolean).join('/')
}

export function linesOf({ profile, created_at }: Knowledge): CardLine[] {
  return [
    { label: '内容', value: profile ?? '', type: 'txt-ellipsis' },
    { label: '创建时间', value: tools.sub(created_at, 0, 16), type: 'txt' },
  ]
}

interface Form {
  id?: number | string
  title: string
  content: string
  category: (number | string)[]
  tags: string[]
  isPublish: boolean
  files: unknown[]
}

/** An article as it is sent: with its second category only when one is chosen. */
export function toRequest({ id = '', title, content, category: [big, small], tags, isPublish, files }: Form) {
  return {
    id,
    title,
    content,
    big_category_id: big,
    ...(Number(small) && { small_category_id: small }),
    tag_list: JSON.stringify(tags),
    is_publish: isPublish ? 1 : 2,
    attachment_list: files,
  }
}
