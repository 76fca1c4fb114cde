import { Enums } from '@/enums'
import type { FieldDefinition } from '@/types/common'
import { isEmpty, isLinkKept, uncheckedTypes } from '../validate'
import type { Problem } from '../validate'
import type { Values } from './attributes'

/** An extension field, or a field that the page defines itself. */
export type CheckedField = Pick<FieldDefinition, 'name' | 'label' | 'must_fill'> & Partial<Pick<FieldDefinition, 'type'>>

const emailPattern = /^[\w.-]+@(?:[a-z0-9-]+\.)+[a-z0-9]{2,6}$/i

function getMissingMessage({ type, label }: Pick<CheckedField, 'type' | 'label'>) {
  switch (type) {
    case 'selector':
    case 'multi_selector':
    case 'date':
    case 'datetime':
      return `请选择${label}`
    case 'file':
    case 'shot':
      return `请上传${label}`
    default:
      return `${label}不能为空`
  }
}

/**
 * Returns the first problem: a required field that is empty, or an invalid email address. The number 0 counts as empty,
 * because it means that no option is selected. Number fields contain texts, so users can enter 0. Fields that the user
 * can't fill in are skipped. Most forms use `getFirstProblem` instead, which checks more.
 */
export function findFieldError(fields: CheckedField[], values: Values): Problem | undefined {
  for (const { name, label, type, must_fill } of fields) {
    if (uncheckedTypes.includes(type) || isLinkKept({ name, type }, values))
      continue
    const value = values[name]
    if (!value || isEmpty(value)) {
      if (must_fill === Enums.BOOL.YES.v)
        return { name, msg: getMissingMessage({ type, label }) }
    }
    else if (type === 'email' && !emailPattern.test(String(value).replace(/\s/g, ''))) {
      return { name, msg: `${label}请输入有效的电子邮件地址` }
    }
  }
}
