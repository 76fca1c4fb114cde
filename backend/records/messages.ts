/*
 * Builds the messages of user 1 by cycling through sample texts, and exports the category and kind
 * codes together with their display names and icons. The samples and the detail lists take their
 * codes from the same constants, so each message's `big_type` and `notice_type` has a matching
 * entry there. Messages run from oldest to newest, with ID and creation time rising together.
 */
import { timeHoursAgo } from '../core/time'

interface StoredMessage {
  id: number
  user_id: number
  big_type: number
  notice_type: number
  has_read: 1 | 2
  title: string
  content: string
  miniapp_url: string
  created_at: string
}

/** Values of `big_type`. */
export const messageCategories = { orders: 1, checks: 2, customers: 3, notices: 4 }
/** Values of `notice_type`. */
export const messageKinds = { toDo: 1, toAudit: 2, reminder: 3 }

export const categoryDetails = [
  { big_type: messageCategories.orders, big_type_name: '维修工单', icon: 'device_order' },
  { big_type: messageCategories.checks, big_type_name: '维保点检', icon: 'inspection' },
  { big_type: messageCategories.customers, big_type_name: '客户与合同', icon: 'contract' },
  { big_type: messageCategories.notices, big_type_name: '通知公告', icon: 'notice' },
]

export const kindDetails = [
  { notice_type: messageKinds.toDo, notice_type_name: '待处理', icon: 'inspection_record' },
  { notice_type: messageKinds.toAudit, notice_type_name: '待审核', icon: 'contract_quotation' },
  { notice_type: messageKinds.reminder, notice_type_name: '提醒', icon: 'follow' },
]

const { orders, checks, customers, notices } = messageCategories
const { toDo, toAudit, reminder } = messageKinds

/**
 * Category and kind are both plain numbers, so swapping them in a row still passes the type check.
 * The record IDs in the URLs are fixed text and don't follow changes to the records they point to.
 */
const sampleMessages: [category: number, kind: number, title: string, content: string, url: string][] = [
  [orders, toDo, '新的维修工单', '2 号激光切割机无法启动，请尽快处理', '/packagePlanDevice/deviceOrder/Detail?id=3'],
  [checks, reminder, '维保任务即将到期', '1 号立式加工中心的季度保养将于明天到期', '/packagePlanDevice/inspectionTask/List'],
  [customers, toAudit, '合同待审核', '上海睿康医疗器械有限公司的合同等待您的审核', '/packageCRM/contract/Detail?id=3'],
  [notices, reminder, '新公告', '消防演练通知：周四下午三点进行消防演练', '/packageInformation/notice/Detail?id=13'],
  [customers, reminder, '跟单提醒', '今天 14:00 需要联系无锡博远汽车零部件有限公司', '/packageCRM/customer/Detail?id=2&tabName=remind'],
  [orders, toAudit, '工单待验收', '1 号折弯机的维修已完成，请验收', '/packagePlanDevice/deviceOrder/Detail?id=5'],
  [checks, toDo, '点检发现异常', '螺杆空压机排气温度偏高', '/packagePlanDevice/spotCheckRecord/List'],
]

export function seedMessages() {
  return {
    message: Array.from({ length: 42 }, (_, index): StoredMessage => {
      const [big_type, notice_type, title, content, miniapp_url] = sampleMessages[index % sampleMessages.length]
      // Counts the messages after this one: 41 for the first, 0 for the last. The nine newest get
      // `has_read` 2. Messages are 5 hours apart, from 205.3 hours ago to 0.3 hours ago.
      const newerCount = 41 - index
      return {
        id: index + 1,
        user_id: 1,
        big_type,
        notice_type,
        has_read: newerCount < 9 ? 2 : 1,
        title,
        content,
        miniapp_url,
        created_at: timeHoursAgo(newerCount * 5 + 0.3),
      }
    }),
    /** Home page shortcuts of each user, as JSON. */
    my_menu: [] as { user_id: number, content: string }[],
  }
}
