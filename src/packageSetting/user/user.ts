import { departmentTree, getRole, getTeam } from '@/api/dropdown'
import { getWhitespaceError, isAccountMobile } from '@/components/auth/checks'
import { input, picker, radio, treeNode } from '@/components/filterPanel/items'
import { Enums } from '@/enums'
import type { UserRecord } from '@/types/user'
import type { Values } from '@/utils/extFields'
import { getFirstProblem } from '@/utils/validate'
import type { FormRule, Problem } from '@/utils/validate'

export const isVirtual = ({ is_virtual }: Partial<UserRecord>) => is_virtual === Enums.BOOL.YES.v

/** Some responses contain a single team instead of an array. */
export const getTeams = ({ team }: Partial<UserRecord>) => [team ?? []].flat()

/** Loads the roles that the users of an enterprise can have. */
export const loadRoles = () => getRole({ platform: Enums.PLATFORM.ENTERPRISE.v, is_template: Enums.BOOL.NO.v })

const createStatusFilter = () => radio('启用/禁用', 'is_enable', ['启用', '禁用'])
const createTeamFilter = () => picker('团队', 'team_id', async () => ({ options: (await getTeam()).data }))

export function createFilter() {
  return [
    createStatusFilter(),
    createTeamFilter(),
    treeNode('部门', 'department', async () => ({ options: (await departmentTree()).data })),
    input('手机号', 'mobile', '', { inputType: 'number' }),
  ]
}

/** Creates the filter for the page with the organization, where users open departments instead of filtering by them. */
export function createOrganizationFilter() {
  return [
    createStatusFilter(),
    radio('虚拟用户', 'is_virtual', [], { options: [
      { value: 0, text: '全部' },
      { value: Enums.BOOL.NO.v, text: '非虚拟用户' },
      { value: Enums.BOOL.YES.v, text: '虚拟用户' },
    ] }),
    createTeamFilter(),
    input('手机号', 'mobile', '', { inputType: 'number' }),
    picker('角色', 'role_id', async () => ({ options: (await loadRoles()).data })),
  ]
}

function createNameRule(name: string, label: string): FormRule {
  return { name, label, rules: { maxlength: 32 }, messages: { maxlength: `${label}最多可以输入 32 个字符` } }
}

const rules: FormRule[] = [
  createNameRule('name', '用户名'),
  createNameRule('real_name', '姓名'),
  { name: 'mobile', label: '手机号' },
  { name: 'pwd', label: '密码' },
  { name: 'role_id', label: '角色' },
  { name: 'team_id_array', label: '团队' },
].map(rule => ({ ...rule, must_fill: 1 }))

/**
 * Accepts numbers with 1 to 20 digits, because they can be foreign. If a number starts like a Chinese mobile number, it
 * must have 11 digits.
 */
function getMobileError(mobile: string) {
  if (!isAccountMobile(mobile))
    return '手机号码有误，请重填'
  return /^1[3-9]/.test(mobile) && mobile.length !== 11 ? '请输入有效的手机号' : ''
}

/**
 * Returns the first validation error. Rules for fields that the form doesn't contain, such as the password of existing
 * users, are skipped.
 */
export function findError(values: Values, fields: FormRule[]): Problem | undefined {
  const problem = getFirstProblem(values, rules.filter(({ name }) => name in values), fields)
  if (problem)
    return problem
  const errorTexts = { mobile: getMobileError(values.mobile), pwd: getWhitespaceError(values.pwd ?? '') }
  const [firstError] = Object.entries(errorTexts).filter(([, msg]) => msg)
  return firstError && { name: firstError[0], msg: firstError[1] }
}

/**
 * Converts the form values to request parameters. `reportable_craft_ids` has no field in the form, so its stored value
 * is sent.
 */
export function toRequest(stored: Partial<UserRecord>, { department_path_ids, ...values }: Values, data_fun = '') {
  return {
    ...values,
    department_id: department_path_ids.slice(-1)[0] ?? '',
    reportable_craft_ids: stored.reportable_craft_ids,
    platform: Enums.PLATFORM.ENTERPRISE.v,
    data_fun,
  }
}
