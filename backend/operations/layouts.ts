import type { Operation, Operations } from '../core/operation'
import type { Context } from '../core/context'

/** Returns "tab_config" for the path "/tab_config/save". */
const getKind = ({ path }: Context) => path.split('/')[1]
const getName = ({ params }: Context) => params.module_name ?? params.table_name

/**
 * Returns a list with the saved layout, or an empty list. Layouts with the user ID 0 are for all users. The app expects
 * `json_data` to be serialized twice.
 */
const getLayout: Operation = (context) => {
  const { store, session, enterpriseId } = context
  const found = store.layout.findLast(({ kind, name, enterprise_id, user_id }) =>
    kind === getKind(context) && name === getName(context) && enterprise_id === enterpriseId && [0, session?.user_id].includes(user_id))
  return { data: found ? [{ json_data: JSON.stringify(found.json_data) }] : [] }
}

const saveLayout: Operation = (context) => {
  const { store, user, enterpriseId, params } = context
  const layoutKey = { kind: getKind(context), name: getName(context), enterprise_id: enterpriseId, user_id: user.id }
  store.layout = store.layout.filter(layout =>
    Object.entries(layoutKey).some(([key, value]) => layout[key as keyof typeof layoutKey] !== value))
  store.layout.push({ ...layoutKey, json_data: params.json_data })
  return {}
}

export const publicOperations: Operations = {
  '/mobile_card_config/detail_by_share': getLayout,
}

export const operations: Operations = {
  '/tab_config/detail': getLayout,
  '/tab_config/save': saveLayout,
  '/filter_condition_config/detail': getLayout,
  '/filter_condition_config/save': saveLayout,
  '/mobile_card_config/detail': getLayout,
  '/columnsFilter/detail': getLayout,
}
