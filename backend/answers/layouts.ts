/*
 * Stores and returns saved layouts of the user interface, keyed by kind, name, enterprise and
 * user. The kind comes from the request path, so one `read` and one `save` serve several paths.
 */
import type { Answer, Answers } from '../core/answer'
import type { Context } from '../core/context'

/** Returns "tab_config" for the path "/tab_config/save". */
const kindOf = ({ path }: Context) => path.split('/')[1]
const nameOf = ({ params }: Context) => params.module_name ?? params.table_name

/** Returns a list with the saved layout, or an empty list. The app expects `json_data` to be serialized twice. */
const read: Answer = (context) => {
  const { store, session, enterpriseId } = context
  // A `user_id` of 0 marks a layout that suits any user of the enterprise. The last match wins,
  // and `save` appends, so a user's own later layout goes before the shared one.
  const found = store.layout.findLast(({ kind, name, enterprise_id, user_id }) =>
    kind === kindOf(context) && name === nameOf(context) && enterprise_id === enterpriseId && [0, session?.user_id].includes(user_id))
  return { data: found ? [{ json_data: JSON.stringify(found.json_data) }] : [] }
}

const save: Answer = (context) => {
  const { store, user, enterpriseId, params } = context
  const own = { kind: kindOf(context), name: nameOf(context), enterprise_id: enterpriseId, user_id: user.id }
  // Keeps the layouts that differ in at least one of the four keys, so a user's former layout is
  // replaced and not doubled.
  store.layout = store.layout.filter(layout => Object.entries(own).some(([key, value]) => layout[key as keyof typeof own] !== value))
  store.layout.push({ ...own, json_data: params.json_data })
  return {}
}

export const openAnswers: Answers = {
  '/mobile_card_config/detail_by_share': read,
}

export const answers: Answers = {
  '/tab_config/detail': read,
  '/tab_config/save': save,
  '/filter_condition_config/detail': read,
  '/filter_condition_config/save': save,
  '/mobile_card_config/detail': read,
  '/columnsFilter/detail': read,
}
