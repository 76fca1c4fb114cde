import { appendMiniLog } from '@/api/common'
import { getByModule } from '@/api/commonConfig'
import { fitIntoSquare, renderImage } from '@/host/canvas'
import type { ChosenFile } from '@/host/media'
import { getPosition } from '@/host/position'
import type { Position } from '@/host/position'
import type { PhotoOrigin } from '@/types/common'
import { within } from '@/utils/timing'
import watermarkImage, { timeAndPlace, watermarkContent } from '@/utils/watermarkImage'
import { loadBranding, mapClient } from './branding'
import { addressOf } from './geocoding'
import { Explained } from '@/utils/explained'

/**
 * Whether addresses are available, which requires an API key for the map service. Rejects if the key couldn't be
 * loaded.
 */
async function hasMapKey() {
  if (!mapClient && !await loadBranding())
    throw new Error('unknown map key')
  return Boolean(mapClient)
}

let asking: Promise<boolean> | undefined

/**
 * Whether the enterprise wants time and place on its photos. Fields and photos that need the setting at the same time
 * share one request.
 */
function wantsWatermark() {
  asking ??= getByModule({ module: 'enterprise_config' })
    .then(({ data }) => Boolean(data?.enterprise_config?.enable_photo_watermark ?? true))
    .finally(() => { asking = undefined })
  return asking
}

/**
 * Returns the position of a photo. Rejects for photos without one that are older than a minute, because the phone may
 * have moved.
 */
async function placeOf(shot: PhotoOrigin) {
  if (!shot.position && Date.now() - shot.time > 60_000)
    throw new Error('unknown place')
  return shot.position ??= await getPosition('gcj02')
}

const lookingUp = new Map<string, Promise<string>>()

/** Photos from the same place share one request, because the map service rejects too many at a time. */
function addressNear(position: Position) {
  const place = [position.latitude, position.longitude].map(degrees => degrees.toFixed(3)).join()
  if (!lookingUp.has(place))
    lookingUp.set(place, addressOf(position).finally(() => lookingUp.delete(place)))
  return lookingUp.get(place)!
}

/**
 * Returns the address where photos were taken, by default the current one. Returns "" if it isn't found within 8
 * seconds.
 */
export async function getLocationAddress(shot: PhotoOrigin = { time: Date.now() }) {
  const address = hasMapKey().then(async hasKey => hasKey ? addressNear(await placeOf(shot)) : '')
  return within(8000, address).catch(() => '')
}

/** Returns the address to write on the photos of a staff member, or false to write nothing on them. */
export async function photoAddress(shot: PhotoOrigin, isOnline: boolean) {
  const wish = hasMapKey().then(hasKey => hasKey && (isOnline ? wantsWatermark() : undefined))
  const isWanted = await within(10_000, wish).catch(() => undefined)
  if (isWanted)
    return getLocationAddress(shot)
  // Without a response, the photos are uploaded later, maybe from another place. Store the position now.
  if (isWanted === undefined)
    placeOf(shot).catch(reason => console.log('Failed to get the position', reason))
  return false
}

/**
 * Returns the path of the photo to upload. Large photos are compressed. Unless `address` is false or the enterprise has
 * disabled it, the time and the address are written on the photo.
 */
export async function compressorImage({ url, size, shot }: Pick<ChosenFile, 'url' | 'size' | 'shot'>, address: string | false = false) {
  const isStamped = address !== false && await within(10_000, wantsWatermark()).catch(() => true)
  if (size / 1024 > 600) {
    return renderImage(url, {
      layout: fitIntoSquare(4096),
      quality: 0.2,
      draw: (pen, sheet) => isStamped && watermarkContent(pen, sheet, timeAndPlace(address, shot?.time)),
    })
  }
  return isStamped ? watermarkImage(url, timeAndPlace(address, shot?.time)) : url
}

/** Like `compressorImage`, but reports errors to the backend. `page` is the name of the page in the report. */
export async function preparePhoto(file: Pick<ChosenFile, 'url' | 'size' | 'shot'>, address: string | false, page: string) {
  try {
    return await compressorImage(file, address)
  }
  catch (reason) {
    console.error(reason)
    appendMiniLog({ breadcrumb: `上传附件失败！页面：${page}，图片url：，压缩前：${JSON.stringify([file])}` }).catch(() => {})
    throw new Explained('文件上传失败')
  }
}
