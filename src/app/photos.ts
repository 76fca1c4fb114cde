import { appendMiniLog } from '@/api/common'
import { getByModule } from '@/api/commonConfig'
import { renderImage } from '@/host/canvas'
import type { ChosenFile } from '@/host/media'
import { getPosition } from '@/host/position'
import { getWeCom, isComputer, platform } from '@/host/system'
import type { PhotoOrigin } from '@/types/common'
import { shareRequest, withTimeout } from '@/utils/timing'
import watermarkImage, { createPhotoCaption, watermarkContent } from '@/utils/watermarkImage'
import { loadBranding, mapClient } from './branding'
import { formatPosition, loadAddress } from './geocoding'
import { UserError } from '@/utils/userError'

/**
 * Whether addresses are available, which requires an API key for the map service. Rejects if the key couldn't be
 * loaded.
 */
async function hasMapKey() {
  if (!mapClient && !await loadBranding())
    throw new Error('Failed to load the map key')
  return Boolean(mapClient)
}

/** Whether the enterprise wants time and place on its photos. */
const loadWatermarkSetting = shareRequest(async () => {
  const { data } = await getByModule({ module: 'enterprise_config' })
  return Boolean(data?.enterprise_config?.enable_photo_watermark ?? true)
})

/**
 * Returns the position where photos were taken. If it isn't stored yet, uses the current position, or rejects if the
 * photos are more than a minute old, because the phone may have moved.
 */
async function getPhotoPosition(shot: PhotoOrigin) {
  if (!shot.position && Date.now() - shot.time > 60_000)
    throw new Error('The photo has no position and is too old to use the current one')
  return shot.position ??= await getPosition('gcj02')
}

/** Photos from the same place share one request, because the map service rejects too many at a time. */
const loadSharedAddress = shareRequest(loadAddress, ({ latitude, longitude }) => `${latitude.toFixed(3)},${longitude.toFixed(3)}`)

/**
 * Returns the address where photos were taken. Without `shot`, returns the current address of the phone. If no address is
 * found within 8 seconds, returns the coordinates, or "" if they are also unknown.
 */
export async function getLocationAddress(shot: PhotoOrigin = { time: Date.now() }) {
  const address = hasMapKey().then(async hasKey => hasKey ? loadSharedAddress(await getPhotoPosition(shot)) : '')
  return await withTimeout(8000, address).catch(() => '') || (shot.position ? formatPosition(shot.position) : '')
}

/**
 * Returns the address to write on the photos of a staff member, or false for no watermark. Photos that are stored
 * offline get theirs when they are uploaded.
 */
export async function getWatermarkAddress(shot: PhotoOrigin, isOnline: boolean) {
  const setting = hasMapKey().then(hasKey => hasKey && (isOnline ? loadWatermarkSetting() : undefined))
  const hasWatermark = await withTimeout(10_000, setting).catch(() => undefined)
  if (hasWatermark)
    return getLocationAddress(shot)
  // The phone is offline or the setting couldn't be loaded. The photos may be uploaded later, from another place, so
  // store the position now.
  if (hasWatermark === undefined)
    getPhotoPosition(shot).catch(reason => console.log('Failed to get the position', reason))
  return false
}

/**
 * Returns the path of the photo to upload. Compresses large photos. Writes the time and the address on the photo,
 * unless `address` is false or the enterprise has disabled watermarks.
 */
export async function compressorImage({ url, size, shot }: Pick<ChosenFile, 'url' | 'size' | 'shot'>, address: string | false = false) {
  const showsWatermark = address !== false && await withTimeout(10_000, loadWatermarkSetting()).catch(() => true)
  if (size / 1024 > 600) {
    return renderImage(url, {
      quality: 0.2,
      draw: (context, canvasSize) => showsWatermark && watermarkContent(context, canvasSize, createPhotoCaption(address, shot?.time)),
    })
  }
  // With the default quality, the photo would become several times larger.
  return showsWatermark ? watermarkImage(url, { ...createPhotoCaption(address, shot?.time), quality: 0.6 }) : url
}

/** Like `compressorImage`, but reports errors to the backend. `reportName` is the page or component in the report. */
export async function preparePhoto(file: Pick<ChosenFile, 'url' | 'size' | 'shot'>, address: string | false, reportName: string) {
  try {
    return await compressorImage(file, address)
  }
  catch (reason) {
    console.error(reason)
    // WeCom, and older versions of WeChat on computers, may not support the canvas. Then upload the photo as it is.
    if (getWeCom() || (platform === 'mp-weixin' && isComputer()))
      return file.url
    appendMiniLog({ breadcrumb: `上传附件失败！页面：${reportName}，图片url：，压缩前：${JSON.stringify([file])}` }).catch(() => {})
    throw new UserError(reason instanceof UserError ? `文件上传失败:${reason.message}` : '文件上传失败')
  }
}
