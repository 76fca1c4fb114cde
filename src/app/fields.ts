import type { ShallowRef } from 'vue'
import { loadExtensionFields } from '@/api/common'
import { showError, showFormError } from '@/state/messages'
import type { FieldDefinition, ResponseEnvelope } from '@/types/common'
import { findFieldError } from '@/utils/extFields'
import type { CheckedField, Values } from '@/utils/extFields'

export { loadAssociationAttrData } from '@/utils/extFields'

/** Loads the extension fields of a module and adds them to `fields`. */
export async function getFieldList(
  params: { module: string },
  fields: ShallowRef<FieldDefinition[] | undefined>,
  then?: (response: ResponseEnvelope<FieldDefinition[]>) => void,
) {
  const response = await loadExtensionFields(params.module).catch(() => undefined)
  if (!response)
    return showError('获取扩展字段出错')
  fields.value = [...fields.value ?? [], ...response.data]
  then?.(response)
}

/** Other name of `getFieldList`, for the extension fields of goods lines. */
export const getFieldList2 = getFieldList

/** Shows the first error that `findFieldError` returns, and calls `then` with whether there is one. */
export function validateFields<T extends Values>(fields: CheckedField[], values: T, then?: (hasError: boolean, values: T) => void) {
  const problem = findFieldError(fields, values)
  if (problem)
    showFormError(problem.msg)
  then?.(Boolean(problem), values)
}
