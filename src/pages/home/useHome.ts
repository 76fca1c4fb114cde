import { computed, ref, shallowRef } from 'vue'
import { getByModule } from '@/api/commonConfig'
import { getWorkStatus } from '@/api/dropdown'
import { versionCheck, wechatHome } from '@/api/home'
import { noticeGoodsStockWarningTip, noticenotReadCount } from '@/api/homeNotice'
import { myMenuGetInfo } from '@/api/myMenu'
import { getNotReadMsgCount, refreshRights, refreshUser } from '@/app/account'
import { isSilenced } from '@/app/daily'
import { buildMenu, buildShortcuts, shortcutsFromSaved } from '@/app/menu'
import { MenuGroupList } from '@/app/menuTable'
import { useMenuFacts } from '@/behaviors/useMenuFacts'
import { siteInfo } from '@/siteInfo'
import { $auth } from '@/state/rights'
import { globalData } from '@/state/session'
import type { NamedOption } from '@/types/common'
import type { HomeStatistics } from '@/types/home'
import { read, write } from '@/host/storage'
import { compareVersion } from '@/utils/text'
import { noticesOf } from './notices'

const kept = (reason: unknown) => console.log('Failed to refresh the home page', reason)

/**
 * Provides the data of the home page. It initially comes from storage, so that the page renders immediately, and is
 * updated when the responses arrive.
 */
export function useHome() {
  const table = MenuGroupList()
  const facts = useMenuFacts()
  const stats = shallowRef<HomeStatistics>()
  const unread = ref(0)
  const statuses = shallowRef<NamedOption[]>()
  const isFailed = ref(false)
  const isOutdated = ref(false)
  const isStockLow = ref(false)

  const user = computed(() => read('user'))
  const workStatus = computed(() => statuses.value
    && (statuses.value.find(({ id }) => id === user.value?.work_status_id) ?? { name: '未知', color: '#656e78' }))
  const menu = computed(() => buildMenu(table, facts.value, stats.value))
  const shortcuts = computed(() => {
    const names = read<string[]>('shortcuts')
    return names && buildShortcuts(table, names, facts.value)
  })
  const notices = computed(() => noticesOf({
    stats: stats.value,
    unread: unread.value,
    isOutdated: isOutdated.value && !isSilenced('no_reminder_today'),
    isStockLow: isStockLow.value && !isSilenced('localDate'),
  }))

  async function refresh() {
    isFailed.value = false
    wechatHome().then(({ data }) => { stats.value = data }, kept)
    noticenotReadCount().then(({ data }) => { unread.value = data?.not_read_count ?? 0 }, kept)
    getNotReadMsgCount()
    getByModule({ module: 'produce_config' }).then(({ data }) => write('produce_config', data?.produce_config), kept)
    isFailed.value = !(await refreshUser() && await refreshRights())
    if (isFailed.value)
      return
    getWorkStatus().then(({ data }) => { statuses.value = data }, kept)
    myMenuGetInfo().then(({ data }) => write('shortcuts', shortcutsFromSaved(data))).catch(kept)
    getNotReadMsgCount()
    checkStock()
  }

  let stockChecked = false

  function checkStock() {
    if (stockChecked || !$auth('ware.stock'))
      return
    stockChecked = true
    noticeGoodsStockWarningTip().then(({ data }) => { isStockLow.value = Boolean(data?.is_show_warning_tip) }, kept)
  }

  /**
   * Checks for a newer version of a branded mini program. The enterprise has to publish it, so the home page shows a
   * notice.
   */
  function isShowUpgradation() {
    if (globalData.isBrand && !isOutdated.value)
      versionCheck().then(({ data }) => { isOutdated.value = compareVersion(siteInfo.version, data?.version) < 0 }, kept)
  }

  return { user, workStatus, menu, shortcuts, notices, isFailed, refresh, isShowUpgradation }
}
