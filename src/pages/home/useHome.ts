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
 * Provides the data of the home page. The user, menu and shortcuts initially come from storage, so that the page
 * renders immediately.
 */
export function useHome() {
  const table = MenuGroupList()
  const context = useMenuContext()
  const statistics = shallowRef<HomeStatistics>()
  const unreadNotices = ref(0)
  const statuses = shallowRef<NamedOption[]>()
  const isFailed = ref(false)
  const isOutdated = ref(false)
  const isStockLow = ref(false)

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
    unread: unreadNotices.value,
    isOutdated: isOutdated.value && !isHiddenToday('no_reminder_today'),
    isStockLow: isStockLow.value && !isHiddenToday('localDate'),
  }))

  async function refresh() {
    isFailed.value = false
    wechatHome().then(({ data }) => { statistics.value = data }, logError)
    noticenotReadCount().then(({ data }) => { unreadNotices.value = data?.not_read_count ?? 0 }, logError)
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
    noticeGoodsStockWarningTip().then(({ data }) => { isStockLow.value = Boolean(data?.is_show_warning_tip) }, logError)
  }

  /**
   * Checks for a newer version of a branded mini program. The enterprise has to publish it, so the home page shows a
   * notice.
   */
  function isShowUpgradation() {
    if (globalData.isBrand && !isOutdated.value)
      versionCheck().then((response) => { isOutdated.value = compareVersion(siteInfo.version, response?.data?.version ?? 0) < 0 })
  }

  return { user, workStatus, menu, shortcuts, notices, isFailed, refresh, isShowUpgradation }
}
