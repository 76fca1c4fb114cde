import { getFullNum } from '../../src/utils/number'
import { rejectRequest } from '../core/requestError'
import type { Operations } from '../core/operation'
import type { Params } from '../core/params'
import { getLinkedRecord, getModule } from '../core/registry'
import { getFieldDefinitions, readFieldValues } from '../core/extensionFields'

/** Returns the formula of a field. Replaces placeholders such as `{price}` with the values of the form. */
function fillFormula(settings = '{}', values: Params = {}) {
  return String(JSON.parse(settings).formula ?? '').replace(/\{(\w+)\}/g, (_, key) => String(getFullNum(Number(values[key]) || 0)))
}

export const publicOperations: Operations = {
  '/field/association_object_data_auto_complete': (context) => {
    const { module, keyword } = context.params
    const linkedModule = getModule(module) ?? rejectRequest(`Unknown module: ${module}`)
    return { data: linkedModule.select(context, { keyword }) }
  },
  '/field/get_association_data_detail': context => ({ data: getLinkedRecord(context, context.params.module, context.params.id) }),
}

export const operations: Operations = {
  '/field/list': context => ({ data: getFieldDefinitions(context, context.params.module) }),
  '/dynamic_table/add': (context) => {
    const { dynamic_table } = context.store
    const { module_name, busi_id, busi_type } = context.params
    const id = dynamic_table.length + 1
    dynamic_table.push({
      id,
      module_name,
      busi_id: Number(busi_id),
      busi_type,
      fieldValueList: readFieldValues(context, module_name, context.params),
    })
    return { data: { id } }
  },
  '/dynamic_table/edit': (context) => {
    const row = context.store.dynamic_table.find(({ id }) => id === Number(context.params.id))
      ?? rejectRequest('记录不存在或已被删除', '005')
    row.fieldValueList = readFieldValues(context, row.module_name, context.params, row.fieldValueList)
    return {}
  },
  '/field/formula': ({ store, enterpriseId, params: { ids = [], data } }) => {
    const fieldIds = String(ids).split(',').map(Number)
    return {
      data: store.field
        .filter(field => fieldIds.includes(field.id) && field.enterprise_id === enterpriseId)
        .map(({ id, name, data: settings }) => ({ id, name, formula: fillFormula(settings, data) })),
    }
  },
}
