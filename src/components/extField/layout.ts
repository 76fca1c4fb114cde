import { Enums } from '@/enums'
import type { ExtField, FieldType } from '@/types/common'
import { isSubmitted } from '@/utils/extFields'

const typesBelowTitle: FieldType[] = ['location', 'multi_text_ipt', 'file', 'shot', 'sign', 'formula']
const typesWithoutText: FieldType[] = ['file', 'shot', 'sign', 'location']

/** Whether the editor is next to the title instead of below it. */
export const isInLine = ({ type, label }: ExtField, isForced: boolean) => isForced || (!typesBelowTitle.includes(type) && label.length < 10)

/**
 * Whether the user has to fill in the field. Formulas are only required on pages that can calculate them. These pages
 * have a button in the slot `formula`.
 */
export function isRequired(field: ExtField, slots: { formula?: unknown } = {}) {
  return field.must_fill === Enums.BOOL.YES.v && isSubmitted(field) && (field.type !== 'formula' || Boolean(slots.formula))
}

/** Whether `isCustomForm` applies. Forms that start with files, a signature or a location don't use it. */
export const usesCustomDesign = (firstField?: ExtField) => !firstField || !typesWithoutText.includes(firstField.type)
