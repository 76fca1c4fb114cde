import type { PermissionEntry, PermissionNode, PermissionTree } from '../../src/types/user'

/** Permissions by area. "*" marks those with a scope: 1 for own records, 2 for those of the user's teams, 3 for all. */
const areas: Record<string, [title: string, permissions: Record<string, string>]> = {
  customer: ['客户管理', { view: '查看客户*', add: '新增客户', edit: '修改客户', del: '删除客户', enable: '启用/禁用客户', remind: '客户跟单*' }],
  contractQuotationBill: ['报价单', { view: '查看报价单*', add: '新增报价单', edit: '修改报价单', del: '删除报价单', audit: '审核报价单' }],
  customerContract: ['合同订单', { view: '查看合同*', contractDetailView: '查看合同详情', add: '新增合同', edit: '修改合同', del: '删除合同', audit: '审核合同' }],
  customerFinancier: ['合同收支', { view: '查看收支*', income: '登记收入', expend: '登记支出', edit: '修改收支', del: '删除收支', audit: '审核收支' }],
  customerInvoice: ['发票管理', { view: '查看发票*', apply: '申请开票', handler: '处理开票' }],
  salesExpense: ['销售费用', { view: '查看费用*', manage: '管理费用', del: '删除费用', audit: '审核费用', settle: '结算费用' }],
  inspectionCenter: ['维保中心', { inspectionPlanView: '查看维保计划*', inspectionTask: '维保任务*', inspectionRecord: '维保记录*', pointInspectionRecord: '点检记录*' }],
  deviceOrder: ['维修工单', { view: '查看工单*', manage: '管理工单*', add: '新增工单', edit: '修改工单', del: '删除工单', dispatch: '派单', repair: '维修', audit: '验收工单' }],
  device: ['设备档案', { manage: '管理设备*' }],
  single: ['产品档案', { view: '查看产品', add: '新增产品' }],
  goods: ['商品管理', { view: '查看商品', supplier: '供应商' }],
  ware: ['库存', { stock: '查看库存', costMoneyView: '查看成本价' }],
  purchaseBill: ['采购', { view: '查看采购单', add: '新增采购单' }],
  produce: ['生产', { reportWork: '报工', quality: '质检', editProduceBill: '修改加工单', viewCraftWages: '查看工价', traceabilityCodeBind: '绑定追溯码' }],
  workOrder: ['服务工单', { view: '查看服务工单*' }],
  newWorkOrder: ['流程工单', { view: '查看流程工单*' }],
  info: ['信息中心', { viewNotice: '查看公告', manageNotice: '管理公告', viewKnowledge: '查看知识库', manageKnowledge: '管理知识库' }],
  config: ['系统设置', { user: '用户管理' }],
}

const scopes = [1, 2, 3].map(data_permission => ({ data_permission }))

interface CatalogueEntry extends PermissionEntry {
  /** Path in the permission tree. */
  key: string
}

/** All permissions as the permission editor lists them. */
export const rightsCatalogue = Object.entries(areas).flatMap(([area, [title, permissions]], index): CatalogueEntry[] => {
  const areaId = (index + 1) * 100
  return [
    { id: areaId, parent_id: 0, name: title, key: area, fun_data_permission: [] },
    ...Object.entries(permissions).map(([key, name], permissionIndex) => ({
      id: areaId + permissionIndex + 1,
      parent_id: areaId,
      name: name.replace('*', ''),
      key: `${area}.${key}`,
      fun_data_permission: name.endsWith('*') ? scopes : [],
    })),
  ]
})

/**
 * Returns a text that grants permissions with a scope, such as "101|3,102". `keys` are permissions or whole areas.
 * Default: all permissions.
 */
export function grant(scope: number, ...keys: string[]) {
  return rightsCatalogue
    .filter(({ key, parent_id }) => parent_id && (!keys.length || keys.includes(key) || keys.includes(key.split('.')[0])))
    .map(({ id, fun_data_permission }) => fun_data_permission.length ? `${id}|${scope}` : id)
    .join(',')
}

/** Returns a permission such as "device.manage" from the text that grants it, or undefined if it isn't granted. */
export function rightIn(assignment: string | undefined, permission: string) {
  const [area, key] = permission.split('.')
  return rightsTree(assignment ?? '')[area]?.[key] as PermissionNode | undefined
}

/** Converts the text that `grant` returns to a tree: areas with their permissions. */
export function rightsTree(assignment: string): PermissionTree {
  const tree: PermissionTree = {}
  for (const entry of assignment.split(',')) {
    const [id, scope] = entry.split('|').map(Number)
    const [area, key] = rightsCatalogue.find(permission => permission.id === id)?.key.split('.') ?? []
    if (key)
      (tree[area] ??= {})[key] = scope ? { data_permission: scope } : {}
  }
  return tree
}
