import type { FieldDefinition } from '@/types/common'
import { isEmpty, unasked } from '../validate'
import type { Problem } from '../validate'
import type { Values } from './attributes'

/** A field of the form: an extension field or one of the page's own. */
export type CheckedField = Pick<FieldDefinition, 'name' | 'label' | 'must_fill'> & Partial<Pick<FieldDefinition, 'type'>>

const email = /^[\w.-]+@(?:[a-z0-9-]+\.)+[a-z0-9]{2,6}$/i

function missing({ type, label }: Pick<CheckedField, 'type' | 'label'>) {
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
 * The first field that is missing, or an e-mail address that is none: all that notices, articles, repair receipts
 * and what is written about customers ask for. Every other form is checked by `firstProblem`. What nobody can fill is never
 * missing, and the number 0 is the key of no choice.
 */
export function findFieldError(fields: CheckedField[], values: Values): Problem | undefined {
  for (const { name, label, type, must_fill } of fields) {
    if (unasked.includes(type))
      continue
    const value = values[name]
    if (!value || isEmpty(value)) {
      if (must_fill === 1)
        return { name, msg: missing({ type, label }) }
    }
    else if (type === 'email' && !email.test(String(value).replace(/\s/g, ''))) {
      return { name, msg: `${label}请输入有效的电子邮件地址` }
    }
  }
}
