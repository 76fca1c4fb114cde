import type { CardLine } from '@/types/card'
import type { Knowledge } from '@/types/information'
import type { Values } from '@/utils/extFields'
import { tools } from '@/utils/tools'

export function getCategoryName({ big_category, small_category }: Partial<Knowledge>) {
  return [big_category?.name, small_category?.name].filter(Boolean).join('/')
}

export function getCardLines({ profile, created_at }: Knowledge): CardLine[] {
  return [
    { label: '内容', value: profile ?? '', type: 'txt-ellipsis' },
    { label: '创建时间', value: tools.sub(created_at, 0, 16), type: 'txt' },
  ]
}

/** Converts the form values to request parameters. The subcategory is optional. */
export function toRequest(id: string, { title, content, category: [big, small], tags, is_publish, attachments }: Values) {
  return {
    id,
    title,
    content,
    big_category_id: big,
    ...(Number(small) && { small_category_id: small }),
    tag_list: JSON.stringify(tags),
    is_publish,
    attachment_list: attachments,
  }
}
