import type { ExtField, FieldType } from '@/types/common'
import { isSubmitted } from '@/utils/extFields'

const wide: FieldType[] = ['location', 'multi_text_ipt', 'file', 'shot', 'sign', 'formula']
const withoutText: FieldType[] = ['file', 'shot', 'sign', 'location']

/** Short fields stand beside their title, the others below it. */
export const isInLine = ({ type, label }: ExtField, isForced: boolean) => isForced || (!wide.includes(type) && label.length < 10)

/** Nobody is asked for what has no editor. Nor can anybody type a formula: only a page that computes it, and has a button for that in its slot, wants one. */
export function isRequired(field: ExtField, slots: { formula?: unknown } = {}) {
  return field.must_fill === 1 && isSubmitted(field) && (field.type !== 'formula' || Boolean(slots.formula))
}

/** A custom form that begins with files or a place keeps the usual look. */
export const isInCustomForm = (first?: ExtField) => !first || !withoutText.includes(first.type)
