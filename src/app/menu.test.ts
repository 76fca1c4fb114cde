import { expect, it } from 'vitest'
import { defaultTerms } from '@/enums/terms'
import type { RightsTree } from '@/types/user'
import { badgeText, buildMenu, buildShortcuts, isGranted, shortcutsFromSaved } from './menu'
import type { MenuFacts } from './menu'
import { MenuGroupList } from './menuTable'
import type { MenuGroup } from './menuTable'

const table = MenuGroupList(false)
const entries = table.flatMap(({ menuList }) => menuList)
const everybody = '维保/点检'

const facts = (role?: RightsTree, rest: Partial<MenuFacts> = {}): MenuFacts => ({ role, terms: defaultTerms, ...rest })
const names = (menu: MenuGroup[]) => menu.flatMap(({ menuList }) => menuList.map(({ showName }) => showName))

function grant(...keys: string[]) {
  const tree: RightsTree = {}
  for (const [area, action] of keys.map(key => key.split('.')))
    (tree[area] ??= {})[action] = {}
  return tree
}

const keys = entries.map(({ key }) => key).filter(key => key !== 'ALL')

const grants: [right: string, role: RightsTree | undefined, shown: string[]][] = [
  ['no permission tree', undefined, []],
  ['no permission', {}, [everybody]],
  ['every permission', grant(...keys), ['客户管理', '客户跟单', '报价单', '合同订单', '合同收支', '发票管理', '销售费用', '维保计划', '维保任务', '维保记录', '点检记录', '维修工单', '设备档案', '商品管理', everybody, '知识库', '通知公告', '用户管理']],
  ['customer.view', grant('customer.view'), ['客户管理', everybody]],
  ['customer.remind', grant('customer.remind'), ['客户跟单', everybody]],
  ['contractQuotationBill.view', grant('contractQuotationBill.view'), ['报价单', everybody]],
  ['customerContract.view', grant('customerContract.view'), ['合同订单', everybody]],
  ['customerFinancier.view', grant('customerFinancier.view'), ['合同收支', everybody]],
  ['customerInvoice.view', grant('customerInvoice.view'), ['发票管理', everybody]],
  ['salesExpense.view', grant('salesExpense.view'), ['销售费用', everybody]],
  ['inspectionCenter.inspectionPlanView', grant('inspectionCenter.inspectionPlanView'), ['维保计划', everybody]],
  ['inspectionCenter.inspectionTask', grant('inspectionCenter.inspectionTask'), ['维保任务', everybody]],
  ['inspectionCenter.inspectionRecord', grant('inspectionCenter.inspectionRecord'), ['维保记录', everybody]],
  ['inspectionCenter.pointInspectionRecord', grant('inspectionCenter.pointInspectionRecord'), ['点检记录', everybody]],
  ['deviceOrder.view', grant('deviceOrder.view'), ['维修工单', everybody]],
  ['device.manage', grant('device.manage'), ['设备档案', everybody]],
  ['goods.view', grant('goods.view'), ['商品管理', everybody]],
  ['info.viewKnowledge', grant('info.viewKnowledge'), [everybody, '知识库']],
  ['info.viewNotice', grant('info.viewNotice'), [everybody, '通知公告']],
  ['config.user', grant('config.user'), [everybody, '用户管理']],
]

it.each(grants)('shows only the permitted entries with %s', (_, role, shown) => {
  const menu = buildMenu(table, facts(role))
  expect(names(menu)).toEqual(shown)
  expect(menu.every(({ menuList }) => menuList.length)).toBe(true)
})

it('checks permissions for an area, for an action, and for one of several', () => {
  const role = { a: { b: false, c: {} } } as RightsTree
  const keys = { 'a': true, 'a.b': false, 'a.c': true, 'x.y&a.c': true, 'x.y&a.b': false, 'ALL': true }
  for (const [key, granted] of Object.entries(keys))
    expect(isGranted(role, key), key).toBe(granted)
})

it('uses the enterprise\'s own terms, except in the title of the maintenance group', () => {
  const terms = { ...defaultTerms, 'customer.name': '会员', 'inspection.name': '保养', 'device.inspection': '机台保养' }
  const menu = buildMenu(table, facts(grant('customer.view', 'inspectionCenter.inspectionTask'), { terms }))
  expect(menu.map(({ title }) => title)).toEqual(['会员管理', '设备维保'])
  expect(names(menu)).toEqual(['会员管理', '保养任务', '保养/点检'])
})

it('shows the organization instead of the users in WeCom, and drops the saved shortcut to the users', () => {
  const inWeCom = MenuGroupList(true)
  const role = grant('config.user')
  expect(names(buildMenu(inWeCom, facts(role)))).toEqual([everybody, '组织架构'])
  expect(buildShortcuts(inWeCom, ['用户管理'], facts(role))).toEqual([])
})

it('hides groups that the enterprise\'s settings disable, and shows the number of pending tasks', () => {
  const entry = (name: string, key = 'ALL') => ({ key, name, icon: '' })
  const made: MenuGroup[] = [
    { title: '精益生产', menuList: [entry('备件库存'), entry('追溯码', 'produce.traceabilityCodeBind')] },
    { title: '服务工单', isNewWorkOrder: 1, menuList: [entry('工单池')] },
    { title: '服务工单', isNewWorkOrder: 2, menuList: [entry('待结算'), entry('客户反馈')] },
  ]
  const role = grant('produce.traceabilityCodeBind')
  const off = { enable_lean_production: 0, produce_qr_is_single_qr: 0 }
  expect(names(buildMenu(made, facts(role, { enable_new_work_order: 1 })))).toEqual(['备件库存', '工单池'])
  expect(names(buildMenu(made, facts(role, { enable_new_work_order: 2, produce: off })))).toEqual(['待结算', '客户反馈'])
  expect(names(buildMenu(made, facts(role, { produce: { ...off, enable_lean_production: 1 } })))).toEqual(['备件库存', '追溯码'])

  const menu = buildMenu(made, facts(role, { enable_new_work_order: 2 }), { alert_stock_count: 100, wait_settle_count: 99, feedback_status_statistics: { wait_handle: 0 } })
  expect(menu.flatMap(({ menuList }) => menuList.map(({ info }) => badgeText(info)))).toEqual(['99+', '99', ''])
})

it('keeps the order of saved shortcuts, drops those without permission, and has two by default', () => {
  const role = grant(...keys)
  const shown = (saved: Parameters<typeof shortcutsFromSaved>[0], allowed = role) =>
    buildShortcuts(table, shortcutsFromSaved(saved), facts(allowed)).map(({ name }) => name)
  const content = (...list: string[]) => JSON.stringify(list.map(name => ({ name })))

  expect(shown({ user_id: 1, content: content('知识库', everybody, '客户管理', '知识库') })).toEqual(['知识库', everybody, '客户管理'])
  expect(shown({ user_id: 1, content: content('不再有的功能') })).toEqual([])
  for (const none of [null, { user_id: 1, content: '[]' }, { user_id: 1, content: '' }, { user_id: 0, content: content('知识库') }])
    expect(shown(none)).toEqual(['客户管理', '合同订单'])
  expect(shown(null, grant('customerContract.view'))).toEqual(['合同订单'])
  expect(() => shown({ user_id: 1, content: '{broken' })).toThrow()
})
