/*
 * Creates the enterprises, users, roles, teams and departments that the other records refer to by
 * ID, plus empty tables for sessions and SMS codes. Compact staff rows name a role, a department
 * and teams by number; `seedPeople` expands each row to a full user and copies the permissions of
 * the role into it. The order of steps matters there, because some users are changed by their
 * array position before the array is rearranged. The second enterprise has a single user, whose
 * permissions are set directly.
 */
import type { CategoryNode, NamedOption, StoredRecord } from '../../src/types/common'
import type { EnterpriseRecord, Role, UserRecord } from '../../src/types/user'
import { getImageUrl } from '../images/index'
import { categoryNode } from './categories'
import { grant } from './rights'

export interface StoredUser extends UserRecord {
  enterprise_id: number
  password: string
  openid?: string
  /** Whether the user follows the official WeChat account. */
  has_subscribe?: boolean
  /**
   * A team's ID is its position in `teams` plus 1.
   */
  team_ids: number[]
  /** Longitude and latitude separated by a comma, or "" if the position is unknown. */
  location: string
}

interface Session { token: string, user_id: number }
interface SmsCode { mobile: string, code: string }

/**
 * Used for the first role, and directly for the founder of the second enterprise, whose role ID
 * 101 isn't in `roles`.
 */
const allPermissions = grant(3)
/**
 * Every role ID in `staff` must exist here, because the lookup in `seedPeople` assumes a match and
 * would throw without one.
 */
const roles: Role[] = [
  { id: 1, name: '管理员', data_fun: allPermissions },
  { id: 2, name: '销售经理', data_fun: grant(2, 'customer', 'contractQuotationBill', 'customerContract', 'customerFinancier', 'customerInvoice', 'salesExpense', 'goods', 'info') },
  { id: 3, name: '销售', data_fun: grant(1, 'customer.view', 'customer.add', 'customer.edit', 'customer.remind', 'contractQuotationBill.view', 'contractQuotationBill.add', 'contractQuotationBill.edit', 'customerContract.view', 'customerContract.contractDetailView', 'customerContract.add', 'customerInvoice.view', 'customerInvoice.apply', 'goods.view', 'info.viewNotice', 'info.viewKnowledge') },
  { id: 4, name: '服务主管', data_fun: grant(3, 'inspectionCenter', 'deviceOrder', 'device', 'single', 'ware', 'info') },
  { id: 5, name: '服务工程师', data_fun: grant(1, 'inspectionCenter', 'deviceOrder.view', 'deviceOrder.manage', 'deviceOrder.add', 'deviceOrder.repair', 'device', 'single.view', 'info.viewNotice', 'info.viewKnowledge') },
  { id: 6, name: '维修工', data_fun: grant(1, 'deviceOrder.view', 'deviceOrder.repair') },
].map(role => ({ ...role, enterprise_id: 1, del: 2 }))

/**
 * The position determines the ID, so add new teams at the end; otherwise the team IDs in `staff`
 * point to different teams.
 */
const teams = ['销售一组', '华东服务组', '华南服务组', '安装调试组', '内勤支持组']

/**
 * The first argument is the ID that staff rows use as their department. One staff row has 0, which
 * matches no department here.
 */
const departments: CategoryNode[] = [
  categoryNode(1, '总经办'),
  categoryNode(2, '销售部', [categoryNode(3, '华东销售'), categoryNode(4, '华南销售')]),
  categoryNode(5, '服务部', [categoryNode(6, '现场服务'), categoryNode(7, '备件中心')]),
  categoryNode(8, '财务部'),
  categoryNode(9, '生产部'),
]

/** The first user is the demo account with all permissions. 罗永强 is the demo account with few permissions. */
const staff: [name: string, roleId: number, departmentId: number, teamIds: number[], location: string][] = [
  ['陈立峰', 1, 1, [1, 2], '120.7318,31.2989'],
  ['林晓雯', 2, 3, [1], '120.6196,31.3170'],
  ['周子昂', 3, 3, [1], '121.4737,31.2304'],
  ['吴佳怡', 3, 4, [1], '113.2644,23.1291'],
  ['郑国栋', 4, 6, [2, 4], '120.7505,31.2730'],
  ['赵志强', 5, 6, [2], '120.5853,31.2990'],
  ['孙浩然', 5, 6, [2], '120.3119,31.4912'],
  ['马文涛', 5, 6, [3], '113.7518,23.0207'],
  ['刘海波', 5, 6, [3], '114.0579,22.5431'],
  ['黄思敏', 4, 7, [5], '120.7300,31.3000'],
  ['徐建华', 5, 6, [4], '120.1551,30.2741'],
  ['何静', 2, 8, [1, 5], ''],
  ['高天宇', 5, 9, [4], '120.7322,31.3011'],
  ['外协安装队', 5, 0, [4], ''],
  ['罗永强', 6, 6, [3], '113.7518,23.0207'],
  ['谢春雨', 6, 6, [3], ''],
  ['唐文博', 5, 6, [2], '120.6196,31.3170'],
  ['韩雪梅', 4, 7, [5], ''],
  ['冯国庆', 6, 6, [4], ''],
  ['古丽娜尔·阿不都热依木', 5, 6, [2, 4], ''],
  ['董志远', 6, 9, [4], ''],
  ['程伟', 5, 6, [3], '114.0579,22.5431'],
  ['曹丽娟', 3, 3, [1], ''],
  ['袁立新', 6, 9, [2], ''],
  ['邓少华', 5, 6, [2], ''],
]

/**
 * Every user gets the same `password` value, stored exactly as it is passed in.
 */
export function seedPeople(password: string) {
  const enterprise: (EnterpriseRecord & { enable_batch?: number })[] = [
    {
      id: 1,
      name: '苏州澜泽精工装备有限公司',
      permanent_code: '',
      corpid: 'wwdummycorp000001',
      invite_code: 'LZ2024',
      enable_new_work_order: 1,
      service_user: { service_name: '顾晓晨', service_qr: getImageUrl('qr/service') },
    },
    {
      id: 2,
      name: '东莞启衡自动化设备有限公司',
      permanent_code: '',
      corpid: '',
      invite_code: 'QH2024',
      enable_new_work_order: 2,
      enable_batch: 1,
      service_user: null,
    },
  ]

  // Fills in defaults, which `row` overrides because it is spread last. A field that is passed
  // explicitly as undefined also replaces its default. The mobile number pads the ID to three
  // digits, so ID 7 gives 13800000007, and an ID above 999 would make the number too long.
  const createUser = (row: Partial<StoredUser> & { id: number, real_name: string }): StoredUser => ({
    enterprise_id: 1,
    name: row.real_name,
    mobile: `13800000${String(row.id).padStart(3, '0')}`,
    password,
    avatar: getImageUrl(`people/${row.id}`),
    face: '',
    work_status_id: 1,
    is_enable: 1,
    is_virtual: 2,
    is_founder: 2,
    team_ids: [],
    location: '',
    suite_user_id: '',
    data_fun: '',
    del: 2,
    ...row,
  })

  // `data_fun` is taken from the role at this moment, so a later change to a role record leaves
  // the user's own value as it was. The index spreads the variants: users 1, 4, 7 and so on follow
  // the account, and every fourth user has work status 2.
  const user = staff.map(([real_name, role_id, department_id, team_ids, location], index) => createUser({
    id: index + 1,
    real_name,
    role_id,
    department_id,
    team_ids,
    location,
    data_fun: roles.find(({ id }) => id === role_id)!.data_fun,
    is_founder: index ? 2 : 1,
    has_subscribe: index % 3 === 0,
    work_status_id: index % 4 === 3 ? 2 : 1,
  }))
  // Index 12 is user 13 and index 13 is user 14 only while the array is still in ID order, so both
  // changes must come before the `splice` below.
  user[12].is_enable = 2
  user[13].is_virtual = 1
  // Lists show the last user first. Insert the users with ID 15 and higher after the first user, so that lists start
  // with users who have more records.
  user.splice(1, 0, ...user.splice(14))
  // Added after the rearrangement, which otherwise would move this user too. The final order of
  // IDs is 1, 15 to 25, 2 to 14, 101.
  user.push(createUser({
    id: 101,
    enterprise_id: 2,
    real_name: '梁启明',
    role_id: 101,
    team_ids: [101],
    department_id: 1,
    is_founder: 1,
    data_fun: allPermissions,
  }))

  const work_status: NamedOption[] = [
    { id: 1, name: '在岗', color: '#00A578' },
    { id: 2, name: '外出', color: '#1989FA' },
    { id: 3, name: '休假', color: '#FF976A' },
  ]

  // Roles are copied, so changes to a returned role's own fields don't reach the constant.
  // `department` is the constant array itself and is shared between calls.
  return {
    enterprise,
    user,
    role: roles.map(role => ({ ...role })),
    team: teams.map((name, index): StoredRecord & NamedOption & { is_enable: boolean } => ({
      id: index + 1,
      enterprise_id: 1,
      name,
      is_enable: true,
      del: 2,
    })),
    department: departments,
    work_status,
    session: [] as Session[],
    sms: [] as SmsCode[],
  }
}
