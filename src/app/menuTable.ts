import { siteInfo } from '@/siteInfo'
import { globalData } from '@/state/session'

/** An entry of the home menu. */
export interface MenuEntry {
  /**
   * Permission that is required to see the entry: "area.action" or "area". If several are joined by "&", one is enough.
   * "ALL" is for all users.
   */
  key: string
  /** Default name. Don't change it, because saved shortcuts refer to it. */
  name: string
  icon: string
  page?: string
  /** Name of the function that the home page calls, if the entry doesn't open a page. */
  func?: string
  /** Name with the enterprise's own terms. */
  showName?: string
  /** Number of pending tasks. "" if there are none. */
  info?: number | ''
}

export interface MenuGroup {
  title: string
  menuList: MenuEntry[]
  /** Only for the group "服务工单", which isn't in the table below: shows it if `enable_new_work_order` has this value. */
  isNewWorkOrder?: number
}

type Row = [key: string, name: string, icon: string, target: string]

const users: Row = ['config.user', '用户管理', 'user', '/packageSetting/user/List']
const organization: Row = ['config.user', '组织架构', 'user', '/packageSetting/WorkChatUserList']

const groups: [title: string, rows: Row[]][] = [
  ['客户管理', [
    ['customer.view', '客户管理', 'customer', '/packageCRM/customer/List'],
    ['customer.remind', '客户跟单', 'follow', '/packageCRM/follow/List'],
    ['contractQuotationBill.view', '报价单', 'contract_quotation', '/packageCRM/contractQuotation/List'],
    ['customerContract.view', '合同订单', 'contract', '/packageCRM/contract/List'],
    ['customerFinancier.view', '合同收支', 'financier', '/packageCRM/financier/List'],
    ['customerInvoice.view', '发票管理', 'ticket', '/packageCRM/invoice/List'],
    ['salesExpense.view', '销售费用', 'salesOutlay', '/packageCRM/salesExpense/List'],
  ]],
  ['设备维保', [
    ['inspectionCenter.inspectionPlanView', '维保计划', 'inspection', '/packagePlanDevice/inspectionPlan/List'],
    // The names of the icon files for tasks and records are swapped.
    ['inspectionCenter.inspectionTask', '维保任务', 'inspection_record', '/packagePlanDevice/inspectionTask/List'],
    ['inspectionCenter.inspectionRecord', '维保记录', 'inspection_task', '/packagePlanDevice/inspectionRecord/List'],
    ['inspectionCenter.pointInspectionRecord', '点检记录', 'spot_check_record', '/packagePlanDevice/spotCheckRecord/List'],
    ['deviceOrder.view', '维修工单', 'device_order', '/packagePlanDevice/deviceOrder/List'],
    ['device.manage', '设备档案', 'device', '/packagePlanDevice/device/List'],
    ['goods.view', '商品管理', 'goods', '/packageStock/goods/List'],
    ['ALL', '维保/点检', 'saoyisao', 'onDeviceScan'],
  ]],
  ['其他', [
    ['info.viewKnowledge', '知识库', 'knowledge', '/packageInformation/knowledge/List'],
    ['info.viewNotice', '通知公告', 'notice', '/packageInformation/notice/List'],
    users,
  ]],
]

/** Returns all menu entries, in the order of the home page. */
export function MenuGroupList(isInWeCom = Boolean(globalData.environment)): MenuGroup[] {
  return groups.map(([title, rows]) => ({
    title,
    menuList: rows.map((row) => {
      const [key, name, icon, target] = isInWeCom && row === users ? organization : row
      return { key, name, icon: `${siteInfo.iconsRoot}index/${icon}.png`, [target.startsWith('/') ? 'page' : 'func']: target }
    }),
  }))
}
