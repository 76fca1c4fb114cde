import { normalizeValue } from '@/behaviors/mergeWithLatest'
import type { FieldCell } from '@/components/extField/display'
import type { FieldType, FieldValue } from '@/types/common'
import type { FinishFormItem } from '@/types/portal'
import { parseJson } from '@/utils/json'

/**
 * Returns the visible part of an extension field, to detect changes. The backend signs image URLs again for each
 * response, so their parameters are removed.
 */
export function getVisiblePart({ field: { label, type }, value }: FieldCell) {
  return [label, type === 'banner' ? normalizeValue(value).replace(/\?[^"]*/g, '') : normalizeValue(value)]
}

/** Returns the type with which a value can be shown. Files, images and places are JSON text. */
function getValueType(value: string): FieldType {
  const content = parseJson<unknown>(value, undefined)
  if (typeof content !== 'object')
    return 'text_ipt'
  if (!Array.isArray(content))
    return 'location'
  return typeof content[0] === 'string' ? 'banner' : 'file'
}

/**
 * Returns the extension fields with which staff have described the work. The items of the form don't contain the types
 * of the fields, so these are derived from the values.
 */
export function getFinishCells(items: FinishFormItem[], rows: FieldValue[] = []): FieldCell[] {
  return items.flatMap((item) => {
    const value = rows.find(({ field_name }) => field_name === item.name)?.the_value
    return value ? { field: { ...item, id: 0, module: '', type: getValueType(value) }, value, isAbnormal: false } : []
  })
}
