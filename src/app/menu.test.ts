import { expect, it } from 'vitest'
import { defaultTerms } from '@/enums/terms'
import type { PermissionTree } from '@/types/user'
import { buildMenu, buildShortcuts, getBadgeText, isGranted, parseShortcuts } from './menu'
import type { MenuContext } from './menu'
import { MenuGroupList } from './menuTable'
import type { MenuGroup } from './menuTable'

const table = MenuGroupList(false)
const entries = table.flatMap(({ menuList }) => menuList)
const unrestrictedEntry = '维保/点检'

const createContext = (role?: PermissionTree, rest: Partial<MenuContext> = {}): MenuContext => ({ role, terms: defaultTerms, ...rest })
const getNames = (menu: MenuGroup[]) => menu.flatMap(({ menuList }) => menuList.map(({ showName }) => showName))

function createPermissions(...keys: string[]) {
  const tree: PermissionTree = {}
  for (const [area, action] of keys.map(key => key.split('.')))
    (tree[area] ??= {})[action] = {}
  return tree
}

const keys = entries.map(({ key }) => key).filter(key => key !== 'ALL')

const cases: [permission: string, role: PermissionTree | undefined, shown: string[]][] = [
  ['no permission tree', undefined, []],
  ['no permission', {}, [unrestrictedEntry]],
  ['every permission', createPermissions(...keys), ['客户管理', '客户跟单', '报价单', '合同订单', '合同收支', '发票管理', '销售费用', '维保计划', '维保任务', '维保记录', '点检记录', '维修工单', '设备档案', '商品管理', unrestrictedEntry, '知识库', '通知公告', '用户管理']],
  ['customer.view', createPermissions('customer.view'), ['客户管理', unrestrictedEntry]],
  ['customer.remind', createPermissions('customer.remind'), ['客户跟单', unrestrictedEntry]],
  ['contractQuotationBill.view', createPermissions('contractQuotationBill.view'), ['报价单', unrestrictedEntry]],
  ['customerContract.view', createPermissions('customerContract.view'), ['合同订单', unrestrictedEntry]],
  ['customerFinancier.view', createPermissions('customerFinancier.view'), ['合同收支', unrestrictedEntry]],
  ['customerInvoice.view', createPermissions('customerInvoice.view'), ['发票管理', unrestrictedEntry]],
  ['salesExpense.view', createPermissions('salesExpense.view'), ['销售费用', unrestrictedEntry]],
  ['inspectionCenter.inspectionPlanView', createPermissions('inspectionCenter.inspectionPlanView'), ['维保计划', unrestrictedEntry]],
  ['inspectionCenter.inspectionTask', createPermissions('inspectionCenter.inspectionTask'), ['维保任务', unrestrictedEntry]],
  ['inspectionCenter.inspectionRecord', createPermissions('inspectionCenter.inspectionRecord'), ['维保记录', unrestrictedEntry]],
  ['inspectionCenter.pointInspectionRecord', createPermissions('inspectionCenter.pointInspectionRecord'), ['点检记录', unrestrictedEntry]],
  ['deviceOrder.view', createPermissions('deviceOrder.view'), ['维修工单', unrestrictedEntry]],
  ['device.manage', createPermissions('device.manage'), ['设备档案', unrestrictedEntry]],
  ['goods.view', createPermissions('goods.view'), ['商品管理', unrestrictedEntry]],
  ['info.viewKnowledge', createPermissions('info.viewKnowledge'), [unrestrictedEntry, '知识库']],
  ['info.viewNotice', createPermissions('info.viewNotice'), [unrestrictedEntry, '通知公告']],
  ['config.user', createPermissions('config.user'), [unrestrictedEntry, '用户管理']],
]

it.each(cases)('shows only the permitted entries with %s', (_, role, shown) => {
  const menu = buildMenu(table, createContext(role))
  expect(getNames(menu)).toEqual(shown)
  expect(menu.every(({ menuList }) => menuList.length)).toBe(true)
})

it('checks permissions for an area, for an action, and for keys with alternatives ("&")', () => {
  const role = { a: { b: false, c: {} } } as PermissionTree
  const keys = { 'a': true, 'a.b': false, 'a.c': true, 'x.y&a.c': true, 'x.y&a.b': false, 'ALL': true }
  for (const [key, granted] of Object.entries(keys))
    expect(isGranted(role, key), key).toBe(granted)
})

it('uses the enterprise\'s own terms, except in the title of the maintenance group', () => {
  const terms = { ...defaultTerms, 'customer.name': '会员', 'inspection.name': '保养', 'device.inspection': '机台保养' }
  const menu = buildMenu(table, createContext(createPermissions('customer.view', 'inspectionCenter.inspectionTask'), { terms }))
  expect(menu.map(({ title }) => title)).toEqual(['会员管理', '设备维保'])
  expect(getNames(menu)).toEqual(['会员管理', '保养任务', '保养/点检'])
})

it('shows the organization instead of the users in WeCom, and drops the saved shortcut to the users', () => {
  const inWeCom = MenuGroupList(true)
  const role = createPermissions('config.user')
  expect(getNames(buildMenu(inWeCom, createContext(role)))).toEqual([unrestrictedEntry, '组织架构'])
  expect(buildShortcuts(inWeCom, ['用户管理'], createContext(role))).toEqual([])
})

it('hides groups and entries that the enterprise\'s settings disable, and shows the number of pending tasks', () => {
  const entry = (name: string, key = 'ALL') => ({ key, name, icon: '' })
  const customGroups: MenuGroup[] = [
    { title: '精益生产', menuList: [entry('备件库存'), entry('追溯码', 'produce.traceabilityCodeBind')] },
    { title: '服务工单', isNewWorkOrder: 1, menuList: [entry('工单池')] },
    { title: '服务工单', isNewWorkOrder: 2, menuList: [entry('待结算'), entry('客户反馈')] },
  ]
  const role = createPermissions('produce.traceabilityCodeBind')
  const disabled = { enable_lean_production: 0, produce_qr_is_single_qr: 0 }
  expect(getNames(buildMenu(customGroups, createContext(role, { enable_new_work_order: 1 })))).toEqual(['备件库存', '工单池'])
  expect(getNames(buildMenu(customGroups, createContext(role, { enable_new_work_order: 2, produce: disabled }))))
    .toEqual(['待结算', '客户反馈'])
  expect(getNames(buildMenu(customGroups, createContext(role, { produce: { ...disabled, enable_lean_production: 1 } }))))
    .toEqual(['备件库存', '追溯码'])

  const menu = buildMenu(customGroups, createContext(role, { enable_new_work_order: 2 }), {
    alert_stock_count: 100,
    wait_settle_count: 99,
    feedback_status_statistics: { wait_handle: 0 },
  })
  expect(menu.flatMap(({ menuList }) => menuList.map(({ info }) => getBadgeText(info)))).toEqual(['99+', '99', ''])
})

it('keeps the order of saved shortcuts, omits those without permission, and returns two default ones if none are saved', () => {
  const role = createPermissions(...keys)
  const getShown = (saved: Parameters<typeof parseShortcuts>[0], allowed = role) =>
    buildShortcuts(table, parseShortcuts(saved), createContext(allowed)).map(({ name }) => name)
  const content = (...list: string[]) => JSON.stringify(list.map(name => ({ name })))

  expect(getShown({ user_id: 1, content: content('知识库', unrestrictedEntry, '客户管理', '知识库') }))
    .toEqual(['知识库', unrestrictedEntry, '客户管理'])
  expect(getShown({ user_id: 1, content: content('不再有的功能') })).toEqual([])
  for (const none of [null, { user_id: 1, content: '[]' }, { user_id: 1, content: '' }, { user_id: 0, content: content('知识库') }])
    expect(getShown(none)).toEqual(['客户管理', '合同订单'])
  expect(getShown(null, createPermissions('customerContract.view'))).toEqual(['合同订单'])
  expect(() => getShown({ user_id: 1, content: '{broken' })).toThrow()
})
