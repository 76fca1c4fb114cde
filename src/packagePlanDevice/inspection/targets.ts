import type { FieldDefinition, FieldValue } from '@/types/common'
import type { CheckedTarget } from '@/types/inspection'
import { formatNameWithCode } from '@/utils/text'

/** Has either a device or a customer's product. */
interface RecordWithTarget {
  device?: CheckedTarget | null
  single?: CheckedTarget | null
}

export function getTargetName({ device, single }: RecordWithTarget) {
  return device ? formatNameWithCode(device.name, device.code) : formatNameWithCode(single?.goods?.name, single?.code)
}

/** Returns the fields of a submitted check sheet. `is_exception` is whether the value is abnormal. */
export function toCheckedFields(
  values: Pick<FieldValue, 'field' | 'field_name' | 'is_exception'>[] = [],
): (FieldDefinition & Pick<FieldValue, 'is_exception'>)[] {
  return values.flatMap(({ field, field_name, is_exception }) =>
    field ? [{ ...field, name: field_name, ...is_exception && { is_exception } }] : [])
}
