import { computed, ref, shallowRef } from 'vue'
import { getByModule } from '@/api/commonConfig'
import { getWorkStatus } from '@/api/dropdown'
import { versionCheck, wechatHome } from '@/api/home'
import { noticeGoodsStockWarningTip, noticenotReadCount } from '@/api/homeNotice'
import { myMenuGetInfo } from '@/api/myMenu'
import { getNotReadMsgCount, refreshPermissions, refreshUser } from '@/app/account'
import { isHiddenToday } from '@/app/reminders'
import { buildMenu, buildShortcuts, parseShortcuts } from '@/app/menu'
import { MenuGroupList } from '@/app/menuTable'
import { useMenuContext } from '@/behaviors/useMenuContext'
import { siteInfo } from '@/siteInfo'
import { $auth } from '@/state/permissions'
import { globalData } from '@/state/session'
import type { NamedOption } from '@/types/common'
import type { HomeStatistics } from '@/types/home'
import { read, write } from '@/host/storage'
import { compareVersion } from '@/utils/text'
import { getNotices } from './notices'

const logError = (reason: unknown) => console.log('Failed to refresh the home page', reason)

/**
 * Provides the data of the home page. Most of it initially comes from storage, so that the page renders immediately,
 * and notices don't push the menu down while the user taps it.
 */
export function useHome() {
  const table = MenuGroupList()
  const context = useMenuContext()
  const statistics = computed(() => read<HomeStatistics>('home_statistics'))
  const statuses = shallowRef<NamedOption[]>()
  const isFailed = ref(false)

  const user = computed(() => read('user'))
  const workStatus = computed(() => statuses.value
    && (statuses.value.find(({ id }) => id === user.value?.work_status_id) ?? { name: '未知', color: '#656e78' }))
  const menu = computed(() => buildMenu(table, context.value, statistics.value))
  const shortcuts = computed(() => {
    const names = read<string[]>('shortcuts')
    return names && buildShortcuts(table, names, context.value)
  })
  const notices = computed(() => getNotices({
    stats: statistics.value,
    unread: read<number>('unread_notices') ?? 0,
    isOutdated: compareVersion(siteInfo.version, read<string>('latest_version') ?? 0) < 0 && !isHiddenToday('no_reminder_today'),
    isStockLow: $auth('ware.stock') && Boolean(read('is_stock_low')) && !isHiddenToday('localDate'),
  }))

  async function refresh() {
    isFailed.value = false
    wechatHome().then(({ data }) => write('home_statistics', data), logError)
    noticenotReadCount().then(({ data }) => write('unread_notices', data?.not_read_count), logError)
    getNotReadMsgCount()
    getByModule({ module: 'produce_config' }).then(({ data }) => write('produce_config', data?.produce_config), logError)
    isFailed.value = !(await refreshUser() && await refreshPermissions())
    if (isFailed.value)
      return
    getWorkStatus().then(({ data }) => { statuses.value = data }, logError)
    myMenuGetInfo().then(({ data }) => write('shortcuts', parseShortcuts(data))).catch(logError)
    getNotReadMsgCount()
    checkStock()
  }

  let hasCheckedStock = false

  function checkStock() {
    if (hasCheckedStock || !$auth('ware.stock'))
      return
    hasCheckedStock = true
    noticeGoodsStockWarningTip().then(({ data }) => write('is_stock_low', Boolean(data?.is_show_warning_tip)), logError)
  }

  /**
   * Checks for a newer version of a branded mini program. The enterprise has to publish it, so the home page shows a
   * notice.
   */
  function isShowUpgradation() {
    if (globalData.isBrand)
      versionCheck().then(response => response && write('latest_version', response.data?.version))
  }

  return { user, workStatus, menu, shortcuts, notices, isFailed, refresh, isShowUpgradation }
}
