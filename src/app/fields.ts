import type { ShallowRef } from 'vue'
import { fieldsOf } from '@/api/common'
import { showError, showFormError } from '@/state/messages'
import type { FieldDefinition, ResponseEnvelope } from '@/types/common'
import { findFieldError } from '@/utils/extFields'
import type { CheckedField, Values } from '@/utils/extFields'

export { loadAssociationAttrData } from '@/utils/extFields'

/** Adds a module's extension fields to those that a page already has. */
export async function getFieldList(params: { module: string }, fields: ShallowRef<FieldDefinition[] | undefined>, then?: (answer: ResponseEnvelope<FieldDefinition[]>) => void) {
  const answer = await fieldsOf(params.module).catch(() => undefined)
  if (!answer?.success)
    return showError('获取扩展字段出错')
  fields.value = [...fields.value ?? [], ...answer.data]
  then?.(answer)
}

/** The same for the fields of a record's goods lines, which a page keeps apart. */
export const getFieldList2 = getFieldList

/** Shows the first problem that `findFieldError` finds; `then` learns whether there was one. */
export function validateFields<T extends Values>(fields: CheckedField[], values: T, then?: (hasError: boolean, values: T) => void) {
  const problem = findFieldError(fields, values)
  if (problem)
    showFormError(problem.msg)
  then?.(Boolean(problem), values)
}
