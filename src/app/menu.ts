import type { HomeStatistics, SavedMenu } from '@/types/home'
import type { PermissionTree } from '@/types/user'
import type { MenuEntry, MenuGroup } from './menuTable'

/** Data that decides which menu entries the user sees, and their names. */
export interface MenuContext {
  role?: PermissionTree
  terms: Record<string, string>
  enable_new_work_order?: number
  /** Settings of the production module. Until they have loaded, both count as enabled. */
  produce?: { enable_lean_production?: unknown, produce_qr_is_single_qr?: unknown }
}

/** Menu names with a term that enterprises can rename, split into the keys of terms and other text. */
const nameParts: Record<string, string[]> = {
  '商品管理': ['goods.name', '管理'],
  '产品管理': ['single.name', '管理'],
  '设备档案': ['device.name', '档案'],
  '客户管理': ['customer.name', '管理'],
  '客户跟单': ['customer.name', '跟单'],
  '客户反馈': ['customer.name', '反馈'],
  '维保任务': ['inspection.name', '任务'],
  '维保记录': ['inspection.name', '记录'],
  '维保计划': ['inspection.name', '计划'],
  '点检记录': ['point_inspection.name', '记录'],
  '维保/点检': ['inspection.name', '/', 'point_inspection.name'],
}

const getShownName = (name: string, terms: MenuContext['terms']) => (nameParts[name] ?? [name]).map(part => terms[part] ?? part).join('')

function hasPermission(role: PermissionTree, path: string) {
  return Boolean(path.split('.').reduce<any>((node, segment) => node?.[segment], role))
}

export function isGranted(role: PermissionTree | undefined, key: string) {
  if (!role || typeof role !== 'object')
    return false
  return key === 'ALL' || key.split('&').some(path => hasPermission(role, path))
}

/** Returns the entries that the user is allowed to see, and adds their `showName`. */
function filterMyMenu(entries: MenuEntry[], { role, terms, produce }: MenuContext) {
  const isSingleQr = produce ? produce.produce_qr_is_single_qr : true
  return entries
    .filter(({ key }) => isGranted(role, key) && !(isSingleQr && key === 'produce.traceabilityCodeBind'))
    .map(entry => ({ ...entry, showName: getShownName(entry.name, terms) }))
}

function matchesWorkOrderKind({ title, isNewWorkOrder }: MenuGroup, context: MenuContext) {
  return title !== '服务工单' || String(isNewWorkOrder) === String(context.enable_new_work_order)
}

/** Keys of the statistics that menu entries show as a badge, by menu name. */
const countKeys: Record<string, keyof HomeStatistics> = {
  工单池: 'pool_count',
  待结算: 'wait_settle_count',
  待回访: 'wait_visit_count',
  待归档: 'close_order_count',
  备件库存: 'alert_stock_count',
}

function getPendingCount(name: string, terms: MenuContext['terms'], stats: HomeStatistics): number | '' {
  // `name` is the default name, so "客户反馈" only has a count if the enterprise hasn't renamed "客户".
  const count = name === `${terms['customer.name']}反馈`
    ? stats.feedback_status_statistics?.wait_handle
    : stats[countKeys[name]] as number | undefined
  return count || ''
}

export const getBadgeText = (info?: number | '') => info && info > 99 ? '99+' : String(info ?? '')

/**
 * Returns the menu for the home page, without empty groups. Also supports the groups "服务工单" and "精益生产", which
 * `menuTable.ts` doesn't contain.
 */
export function buildMenu(table: MenuGroup[], context: MenuContext, stats?: HomeStatistics): MenuGroup[] {
  const isLean = context.produce ? context.produce.enable_lean_production : true
  return table
    .filter(group => matchesWorkOrderKind(group, context) && (isLean || group.title !== '精益生产'))
    .map(({ title, menuList }) => ({
      title: title === '客户管理' ? getShownName(title, context.terms) : title,
      menuList: filterMyMenu(menuList, context)
        .map(entry => stats ? { ...entry, info: getPendingCount(entry.name, context.terms, stats) } : entry),
    }))
    .filter(({ menuList }) => menuList.length)
}

/** Returns the names of the user's own shortcuts, or the default ones. Throws if the saved JSON text is invalid. */
export function parseShortcuts(saved?: SavedMenu | null) {
  const { user_id = 0, content } = saved ?? {}
  return user_id > 0 && content && content !== '[]'
    ? (JSON.parse(content) as MenuEntry[]).map(({ name }) => name)
    : ['客户管理', '合同订单']
}

/** Removes entries with the same permission as an earlier one, unless all users have it ("ALL"). */
function filterKeyArr(entries: MenuEntry[]) {
  return entries.filter(({ key }, index) => key === 'ALL' || entries.findIndex(entry => entry.key === key) === index)
}

/** Returns the entries with these names, in the same order. Entries that the user isn't allowed to see are left out. */
export function buildShortcuts(table: MenuGroup[], names: string[], context: MenuContext) {
  const entries = table
    .filter(group => matchesWorkOrderKind(group, context))
    .flatMap(({ menuList }) => menuList)
    .filter(({ name }) => names.includes(name))
    .sort((a, b) => names.indexOf(a.name) - names.indexOf(b.name))
  return filterKeyArr(filterMyMenu(entries, context))
}

/** Returns the white version of an icon. The file names on the server contain this misspelling. */
export const getWhiteIcon = (icon: string) => icon.replace('.png', '_withe.png')
