import { guarded } from '../core/operation'
import { rejectRequest } from '../core/requestError'
import type { Operation, Operations } from '../core/operation'
import { crud, entity } from '../core/entity'
import { getInitials } from '../core/names'
import { matchesName, paginate } from '../core/query'
import { hasWecomName } from '../core/wecom'
import { categoryPath } from '../records/categories'
import { isClosed } from '../records/deviceOrders'
import { rightsCatalogue } from '../records/rights'
import { describeUser } from './people'

const user = entity('user', {
  search: ['real_name', 'name', 'mobile', 'initials'],
  describe: (row, { store }) => ({
    ...describeUser(store, row),
    initials: getInitials(row.real_name),
    password: undefined,
    openid: undefined,
  }),
  toStored: ({ pwd, team_id_array = [], platform, ...values }, { store }, stored) => {
    if (store.user.some(({ id, mobile, del }) => id !== stored?.id && mobile === values.mobile && del !== 1))
      rejectRequest('该手机号已被使用')
    return {
      // Values of a new user.
      ...(!stored && { password: pwd, avatar: '', location: '', work_status_id: 1, is_founder: 2 }),
      ...values,
      // Names that are stored in WeCom can't be changed here.
      ...(stored && hasWecomName(store, stored) && { real_name: stored.real_name }),
      team_ids: String(team_id_array).split(',').filter(Boolean).map(Number),
    }
  },
})

/**
 * Lists the users and departments directly below a department, or at the top level. A search by name also finds users
 * further below.
 */
const listDepartment: Operation = (context) => {
  const { department_id, name, ...conditions } = context.params
  const departmentPath = categoryPath(context.store.department, department_id)
  const user_list = user.select(context, { ...conditions, keyword: name }).filter(({ department_path_ids }) =>
    name
      ? departmentPath.every(({ id }) => department_path_ids.includes(id))
      : String(department_path_ids) === String(departmentPath.map(({ id }) => id)))
  const subdepartments = departmentPath.length ? departmentPath.at(-1)!.children ?? [] : context.store.department
  return {
    data: {
      user_list,
      department_list: subdepartments.filter(department => matchesName(department.name, name)).map(({ id, name }) => ({ id, name })),
      user_count: user_list.length,
    },
  }
}

/** Standard operations that require the permission to manage users. */
const guardedOperations = ['add', 'edit', 'del', 'enable', 'disable'] as const

/** Selectors for different tasks. The local backend lists all users in each of them. */
const pagedSelectors = [
  '/user/enterprise_user_list',
  '/user/enterprise_user_selector',
  '/user/reportable_user_list',
  '/user/quality_able_user_list',
  '/user/dispatch_user_selector',
  '/user/report_work_group_of_produce_user_selector',
  '/user/quality_dispatch_user_selector',
]
const unpagedSelectors = [
  '/user/work_order_handler_selector',
  '/user/work_order_helper_selector',
  '/user/report_work_of_produce_user_selector',
  '/user/send_repair_detection_user_selector',
  '/user/send_repair_repairman_selector',
  '/user/send_repair_recipient_selector',
  '/user/send_repair_ship_user_selector',
  '/dropdown/all_user',
  '/dropdown/device_resp_user',
  '/dropdown/device_order_resp_user',
]

export const operations: Operations = {
  ...crud('/user', user),
  ...Object.fromEntries(guardedOperations.map(name => [`/user/${name}`, guarded('config.user', user[name])])),
  ...Object.fromEntries(pagedSelectors.map(path => [path, user.list])),
  ...Object.fromEntries(unpagedSelectors.map(path => [path, context => ({ data: user.select(context) })])),
  '/user/device_order_handler_selector': (context) => {
    const openOrders = context.store.device_order.filter(order => order.del !== 1 && !isClosed(order))
    const users = user.select(context)
      .map(row => ({ ...row, not_complete_order_num: openOrders.filter(({ handler_ids }) => handler_ids.includes(row.id)).length }))
    return paginate(users, context.params)
  },
  '/user/reset_password': guarded('config.user', (context) => {
    const row = user.find(context, context.params.user_id)
    row.password = context.params.new_pass
    return {}
  }),
  '/user/mini_organization': guarded('config.user', listDepartment),
  '/role/detail': ({ store, params }) => ({ data: store.role.find(({ id }) => id === Number(params.id)) }),
  '/fun/enterprise_fun_list': () => ({ data: rightsCatalogue }),
}
