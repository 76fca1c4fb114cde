import type { FieldDefinition, FieldValue } from '@/types/common'
import type { CheckedObject } from '@/types/inspection'
import { withCode } from '@/utils/text'

/** Has either a device or a customer's product. */
interface Checked {
  device?: CheckedObject | null
  single?: CheckedObject | null
}

export function nameWithCode({ device, single }: Checked) {
  return device ? withCode(device.name, device.code) : withCode(single?.goods?.name, single?.code)
}

/** Returns the fields of a check sheet, each with its result. */
export function checkedItems(values: Pick<FieldValue, 'field' | 'field_name' | 'is_exception'>[] = []): (FieldDefinition & Pick<FieldValue, 'is_exception'>)[] {
  return values.flatMap(({ field, field_name, is_exception }) => field ? [{ is_exception, ...field, name: field_name }] : [])
}
