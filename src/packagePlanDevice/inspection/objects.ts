import type { FieldDefinition, FieldValue } from '@/types/common'
import type { CheckedObject } from '@/types/inspection'
import { withCode } from '@/utils/text'

/** What is maintained: a machine of the enterprise, or a product that a customer has. */
interface Checked {
  device?: CheckedObject | null
  single?: CheckedObject | null
}

export function nameWithCode({ device, single }: Checked) {
  return device ? withCode(device.name, device.code) : withCode(single?.goods?.name, single?.code)
}

/** The items of a filled sheet, each with its result. */
export function checkedItems(values: Pick<FieldValue, 'field' | 'field_name' | 'is_exception'>[] = []): (FieldDefinition & Pick<FieldValue, 'is_exception'>)[] {
  return values.flatMap(({ field, field_name, is_exception }) => field ? [{ is_exception, ...field, name: field_name }] : [])
}
