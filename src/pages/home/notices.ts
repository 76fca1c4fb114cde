import type { HomeStatistics } from '@/types/home'

export interface Notice {
  text: string
  page?: string
  /** Storage key that hides the notice for today after the user has closed it. Without a key, it can't be closed. */
  hiddenKey?: 'no_reminder_today' | 'localDate'
}

interface NoticeData {
  stats?: HomeStatistics
  unread: number
  isOutdated: boolean
  isStockLow: boolean
}

export function getNotices({ stats, unread, isOutdated, isStockLow }: NoticeData): Notice[] {
  const all: (Notice | false | undefined | '')[] = [
    stats?.now_global_notice?.content && { text: stats.now_global_notice.content },
    stats?.is_show_sms_alert && { text: '您的企业短信余额即将耗尽，为保证业务的正常进行，请在PC端[系统管理-配置中心-短信设置]中充值。' },
    unread > 0 && { text: `您有${unread}条未读公告，点击查看详情。`, page: '/packageInformation/notice/List?type=2' },
    isOutdated && { text: '小程序有新版本，点击查看升级方法。', page: '/packageSetting/UpgradeApplet', hiddenKey: 'no_reminder_today' },
    isStockLow && { text: '有商品的库存低于预警值，请及时补货。', hiddenKey: 'localDate' },
  ]
  return all.filter(Boolean) as Notice[]
}
