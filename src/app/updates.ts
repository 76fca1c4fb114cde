import { watchUpdates } from '@/host/updateManager'
import { siteInfo } from '@/siteInfo'
import { dialog } from '@/state/dialog'
import { currentRoute } from '@/state/pageStack'
import { globalData } from '@/state/session'
import { _post_form } from '@/utils/request'
import { read, write } from '@/utils/storage'

type Notice = NonNullable<typeof globalData.versionMessage>

function unread() {}

export function getUpdateMessage(then?: () => void) {
  _post_form<{ v?: Notice }>('/versions/now_push_versions', {}, ({ data }) => {
    globalData.versionMessage = data?.v ?? null
    then?.()
  })
}

let watching = false

/** Tells of new versions: what the running one brings, once a day, and that another has been downloaded. */
export function updateManager() {
  if (watching)
    return
  watching = true
  watchUpdates({
    checked(hasUpdate) {
      const today = Math.floor(Date.now() / 86_400_000)
      const isFirstToday = today > (read('updateAlert') ?? 0)
      if (isFirstToday)
        write('updateAlert', today)
      if (!siteInfo.brandEnterpriseId && !siteInfo.agentId && !hasUpdate && currentRoute() === 'pages/Index')
        getUpdateMessage(() => isFirstToday && globalData.versionMessage && showNotice(globalData.versionMessage))
    },
    ready(apply) {
      dialog({ title: '更新提示', content: '新版本已经准备好，即将重启应用' }).then(apply, unread)
      apply()
    },
    failed() {
      dialog({ title: '更新提示', content: '新版本下载失败' }).catch(unread)
    },
  })
}

function showNotice({ title, profile }: Notice) {
  dialog({
    title,
    content: profile,
    messageAlign: 'left',
    theme: 'round-button',
    confirmText: '立刻体验',
    customTitleStyle: {
      width: '654rpx',
      height: '240rpx',
      backgroundImage: `url(${siteInfo.imgRoot}/upgrade_header.png)`,
      backgroundSize: 'cover',
    },
  }).then(() => _post_form('/user/read_version'), unread)
}
