import { Enums } from '@/enums'
import type { FieldDefinition } from '@/types/common'
import type { RequestFormItem } from '@/types/portal'
import type { Values } from '@/utils/extFields'
import type { Problem } from '@/utils/validate'

/** Part of a form that the page renders as one card. */
interface Block {
  /** "single", "goods", "linkman" or "field". Only blocks of type "field" have `fields`: extension fields. */
  type: string
  label: string
  required: boolean
  fields: FieldDefinition[]
}

const isField = (item: RequestFormItem): item is FieldDefinition => !['single', 'goods', 'linkman'].includes(item.type)

/** Groups the items of a form into blocks, in the same order. Consecutive extension fields share a block. */
export function groupItems(items: RequestFormItem[]) {
  const blocks: Block[] = []
  for (const item of items) {
    const lastBlock = blocks.slice(-1)[0]
    if (isField(item) && lastBlock?.fields.length) {
      lastBlock.fields.push(item)
    }
    else {
      blocks.push({
        type: isField(item) ? 'field' : item.type,
        label: item.label,
        required: item.must_fill === Enums.BOOL.YES.v,
        fields: isField(item) ? [item] : [],
      })
    }
  }
  return blocks
}

/** Returns an error for the first missing part of a required contact. */
export function checkContact({ linkman_name, linkman_mobile, province_code, address }: Values): Problem | undefined {
  const [name, mobile, street] = [linkman_name, linkman_mobile, address].map(text => String(text ?? '').trim())
  if (!name && !mobile && !province_code && !street)
    return { name: 'linkman_name', msg: '请选择联系信息' }
  if (!name || !mobile)
    return { name: name ? 'linkman_mobile' : 'linkman_name', msg: '请完善联系人信息' }
  if (!province_code || !street)
    return { name: 'place', msg: '请完善联系地址信息' }
}
