import type { FieldDefinition } from '@/types/common'
import type { Values } from './attributes'
import { isSubmitted } from './values'

/** A field of the form: an extension field or one of the page's own. */
export type CheckedField = Pick<FieldDefinition, 'name' | 'label' | 'must_fill'> & Partial<Pick<FieldDefinition, 'type'>>

const email = /^[\w.-]+@(?:[a-z0-9-]+\.)+[a-z0-9]{2,6}$/i

function missing({ type, label }: CheckedField) {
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

/** The first problem of a form in words, or "". Fields that no form submits are never missing. */
export function findFieldError(fields: CheckedField[], values: Values) {
  for (const field of fields) {
    if (field.type && !isSubmitted({ type: field.type }))
      continue
    const entered = values[field.name]
    const value = typeof entered === 'string' ? entered.replace(/\s/g, '') : entered
    // An emptied list of files is submitted as "[]".
    const isEmpty = !value || ['', '[]'].includes(String(value))
    if (isEmpty && field.must_fill === 1)
      return missing(field)
    if (!isEmpty && field.type === 'email' && !email.test(value))
      return `${field.label}请输入有效的电子邮件地址`
  }
  return ''
}
