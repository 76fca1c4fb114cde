import { colors } from '@/theme'
import { latestVersionPath, loadLatestVersion, loadReleaseNotes, markReleaseNotesRead } from '@/api/app'
import { getCurrentNo, needsManualUpdates, openDownload } from '@/host/appUpdate'
import type { InstalledVersion } from '@/host/appUpdate'
import { send } from '@/host/http'
import { systemInfo } from '@/host/system'
import { watchUpdates } from '@/host/updateManager'
import { siteInfo } from '@/siteInfo'
import { close, dialog } from '@/state/dialog'
import type { DialogClosed } from '@/state/dialog'
import { showFormError } from '@/state/messages'
import { currentRoute } from '@/state/pageStack'
import { tabRoutes } from '@/state/routes'
import { pendingActions } from '@/state/pendingActions'
import { globalData } from '@/state/session'
import { toastService } from '@/state/toast'
import type { ResponseEnvelope } from '@/types/common'
import { channel, signParams } from '@/utils/signParams'
import type { Params } from '@/utils/signParams'
import { read, write } from '@/host/storage'

/** Checks for new versions, offers updates, and shows release notes. */

const day = 86_400_000

function ignoreClose() {}

/** Error for a request that wasn't sent, because the installed app is outdated. The user is asked to update it. */
export class UpdateRequired extends Error {}

interface LatestVersion {
  download_url?: string
  version_number: string
  version_name: string
  profile: string
  type?: string
}

export interface UpdateRecord {
  downloadUrl: string
  versionCode: string
  versionName: string
  versionInfo: string
  /** "solicit" if the user may decline the update. */
  updateType: string
}

/** Sends a request. If the installed app is outdated, offers the update instead and rejects with `UpdateRequired`. */
export function versionRequest<D>({ url, data = {} }: { url: string, data?: Params }): Promise<ResponseEnvelope<D>> {
  const latestNumber = read('version')
  if (url !== latestVersionPath && siteInfo.versionType === 'saas' && latestNumber && latestNumber !== String(read('localVersion'))) {
    toastService.clear()
    checkAppUpdate()
    return Promise.reject(new UpdateRequired())
  }
  const signedParams = signParams({ ...data }, {
    token: read('token'),
    enterprise_id: read('enterpriseId'),
    ...(siteInfo.agentId && { agent_id: siteInfo.agentId }),
    channel,
  })
  // Never settles if the session has expired ("001") or there is no newer version ("007").
  return new Promise((resolve, reject) => {
    send({ url: siteInfo.siteRoot + url, data: signedParams }).then(({ status, body, errMsg }) => {
      const envelope = body as ResponseEnvelope<D>
      if (status !== 200 || !envelope)
        reject(errMsg)
      else if (envelope.success !== false || !['001', '007'].includes(envelope.error_code ?? ''))
        resolve(envelope)
    }, failure => showFormError('请求失败', () => reject(failure?.errMsg ?? failure)))
  })
}

export const getUpdate = (params: Params) => versionRequest<LatestVersion>({ url: latestVersionPath, data: params })

const androidPlatformCode = 1101
const getPlatformCode = () => systemInfo().platform === 'android' ? androidPlatformCode : 1102

/**
 * Checks for a new version and passes it to `then`. `setupPage` means that the user has started the check. They then
 * get a message if there is no new version.
 */
export async function getServerNo(installed: InstalledVersion, setupPage = false, then?: (update: UpdateRecord) => void) {
  const { success, data } = await getUpdate({
    version_number: installed.versionCode,
    versionName: installed.versionName,
    setupPage,
    type: getPlatformCode(),
  })
  if (success === false || !data)
    return
  if (data.download_url) {
    then?.({
      downloadUrl: data.download_url,
      versionCode: data.version_number,
      versionName: data.version_name,
      versionInfo: data.profile,
      updateType: data.type || 'solicit',
    })
  }
  else if (setupPage) {
    showFormError('已是最新版本！')
  }
}

/** Offers a new version of the phone app. Browsers and WeChat load new versions themselves. */
export function checkAppUpdate() {
  if (!needsManualUpdates())
    return
  getCurrentNo(installed => getServerNo(installed, false, offerUpdate)
    .catch(reason => console.log('Failed to check for updates', reason)))
}

let isOffering = false
/** Whether the user has declined the update. It is offered again after a restart. */
let isDeclined = false

function offerUpdate({ versionName, versionInfo, downloadUrl, updateType }: UpdateRecord) {
  const isOptional = updateType === 'solicit'
  if (isOffering || (isOptional && isDeclined))
    return
  isOffering = true
  dialog({
    title: `发现新版本 ${versionName}`,
    content: versionInfo,
    messageAlign: 'left',
    confirmText: '立即更新',
    confirmColor: colors.main,
    showCancelButton: isOptional,
    closeOnClickOverlay: isOptional,
  })
    .then(() => openDownload(downloadUrl), ({ action }: DialogClosed) => { isDeclined = Boolean(action) })
    .finally(() => { isOffering = false })
}

/** Closes the update dialog if it is open. */
export function closeView() {
  if (isOffering)
    close()
}

function storeLatestVersion() {
  getCurrentNo(async ({ versionCode, versionName }) => {
    write('localVersion', versionCode)
    const response = await loadLatestVersion({ version_number: versionCode, versionName, type: androidPlatformCode })
    if (response?.data?.version_number)
      write('version', String(response.data.version_number))
  })
}

let hasDailyJob = false

/** Loads the number of the latest version every midnight, for the check in `versionRequest`. */
export function startVersionJob() {
  if (hasDailyJob)
    return
  hasDailyJob = true
  setTimeout(() => {
    storeLatestVersion()
    setInterval(storeLatestVersion, day)
  }, new Date().setHours(24, 0, 0, 0) - Date.now())
}

export async function getUpdateMessage() {
  const response = await loadReleaseNotes()
  if (response)
    globalData.versionMessage = response.data?.v ?? null
  return response && globalData.versionMessage
}

let isWatching = false

/**
 * Handles updates of the mini program, which WeChat downloads. When one is ready, restarts the app, but asks first if
 * the user may be editing or sending something. Also shows the release notes of the current version, at most once
 * a day.
 */
export function updateManager() {
  if (isWatching)
    return
  isWatching = true
  watchUpdates({
    async onChecked(hasUpdate) {
      const today = Math.floor(Date.now() / day)
      const isFirstToday = today > (read('updateAlert') ?? 0)
      if (isFirstToday)
        write('updateAlert', today)
      if (siteInfo.brandEnterpriseId || siteInfo.agentId || hasUpdate || currentRoute() !== 'pages/Index')
        return
      const releaseNotes = await getUpdateMessage()
      if (releaseNotes && isFirstToday)
        showReleaseNotes(releaseNotes)
    },
    onReady(apply) {
      const isIdle = tabRoutes.includes(`/${currentRoute()}`) && !pendingActions.length
      dialog({
        title: '更新提示',
        content: `新版本已经准备好，即将重启应用${isIdle ? '' : '，未提交的内容会丢失'}`,
        showCancelButton: !isIdle,
      }).then(apply, ignoreClose)
      if (isIdle)
        apply()
    },
    onFailed() {
      dialog({ title: '更新提示', content: '新版本下载失败' }).catch(ignoreClose)
    },
  })
}

function showReleaseNotes({ title, profile }: NonNullable<typeof globalData.versionMessage>) {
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
  }).then(() => markReleaseNotesRead(), ignoreClose)
}
