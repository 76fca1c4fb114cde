import type { CheckItem, FieldDefinition } from '@/types/common'
import { hasOptions, isRemovedOption, splitTexts } from './values'

/** Returns the reference values that the form shows for an item. */
function getReferenceValues({ type, inspection_content_field: rule, field_options = [] }: FieldDefinition): CheckItem['promptArr'] {
  if (type === 'num_ipt')
    return [{ label: '上限', value: rule?.upper_limit ?? null }, { label: '下限', value: rule?.lower_limit ?? null }]
  if (!hasOptions({ type }))
    return []
  const abnormal = rule?.exception_data ?? null
  const availableOptions = field_options.filter(option => !isRemovedOption(option))
  const abnormalTexts = splitTexts(availableOptions, abnormal ?? '')
  const normal = availableOptions.filter(option => !abnormalTexts.includes(option.the_value))
  return [{ label: '正常值', value: normal.map(({ the_value }) => the_value).join(',') }, { label: '异常值', value: abnormal }]
}

/**
 * Converts the fields of a check sheet to items. `selected` means that the value is normal. The form updates it in
 * these objects, and the page reads it to submit the results.
 */
export function toCheckItems(fields: FieldDefinition[]): CheckItem[] {
  return fields.map(field => ({ ...field, selected: true, showPrompt: false, promptArr: getReferenceValues(field) }))
}

/** Returns the results to submit with the values: "i___7" is 1 if the value of "e___7" is abnormal, otherwise 2. */
export function toResultParams(items: CheckItem[]) {
  return Object.fromEntries(items.map(({ name, selected }) => [name.replace('e', 'i'), selected ? 2 : 1]))
}
