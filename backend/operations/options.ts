import { general } from '../../src/enums/general'
import type { CategoryNode, CategoryOption } from '../../src/types/common'
import { rejectRequest } from '../core/requestError'
import type { Operation, Operations } from '../core/operation'
import { regions, regionTree } from '../records/regions'

/** Option lists that the app loads by name. The tables have the same names. */
const optionLists = ['category_workshop', 'fault_type', 'craft_produce_line', 'device_status', 'goods_category', 'goods_source', 'inspection_plan_category', 'sales_expense_type', 'service_item_category', 'unit'] as const

const { KNOWLEDGE, DEPARTMENT, FAULT_TYPE, PRODUCT, DEVICE } = general.CATEGORY_BUSI_TYPE

/** Table of each category tree, by `busi_type`. */
const categoryTables: Record<number, 'knowledge_category' | 'department' | 'fault_type' | 'goods_category' | 'device_type'> = {
  [KNOWLEDGE.v]: 'knowledge_category',
  [DEPARTMENT.v]: 'department',
  [FAULT_TYPE.v]: 'fault_type',
  [PRODUCT.v]: 'goods_category',
  [DEVICE.v]: 'device_type',
}

/**
 * Converts a category to a picker option. `/dropdown/category_cascade` uses this format for all trees,
 * `/dropdown/get_designate_dropdown` only for device types.
 */
function toOption({ id, name, children, ...node }: CategoryNode): CategoryOption {
  return { value: id, label: name, ...node, ...(children && { children: children.map(toOption) }) }
}

/** Lists the enterprise's teams, the user's own teams first. */
const listTeams: Operation = ({ store, enterpriseId, user }) => ({
  data: store.team
    .filter(({ enterprise_id }) => enterprise_id === enterpriseId)
    .toSorted((a, b) => Number(user.team_ids.includes(b.id)) - Number(user.team_ids.includes(a.id))),
})

/** Team lists for different forms and filters. The local backend returns all teams in each of them. */
const teamListNames = [
  'team',
  'device_order_resp_team',
  'device_resp_team',
  'inspection_task_resp_team',
  'inspection_record_resp_team',
  'point_inspection_record_resp_team',
  'inspection_plan_resp_team',
]

export const publicOperations: Operations = {
  '/region/tree': () => ({ data: regionTree }),
  '/dropdown/category_cascade': ({ store, params: { busi_type } }) => ({
    data: store[categoryTables[busi_type] ?? rejectRequest(`Unknown busi_type: ${busi_type}`)].map(toOption),
  }),
  '/dropdown/get_designate_dropdown': ({ store, params: { type_list = [] } }) => ({
    data: Object.fromEntries(type_list.map((key: string) => [
      key,
      key === 'device_type'
        ? store.device_type.map(toOption)
        : store[optionLists.find(list => list === key) ?? rejectRequest(`Unknown option list: ${key}`)],
    ])),
  }),
}

export const operations: Operations = {
  ...Object.fromEntries(teamListNames.map(list => [`/dropdown/${list}`, listTeams])),
  '/dropdown/region': ({ params }) => ({
    data: regions.filter(({ parent_code }) => parent_code === Number(params.parent_code)).map(({ children, ...region }) => region),
  }),
  '/dropdown/role': ({ store, enterpriseId }) => ({ data: store.role.filter(({ enterprise_id }) => enterprise_id === enterpriseId) }),
  '/dropdown/device_status': ({ store }) => ({ data: store.device_status }),
  '/category/department_tree': ({ store }) => ({ data: store.department }),
}
