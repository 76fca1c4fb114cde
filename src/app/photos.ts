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

/** Without a key for the map service there is no address to be had. Rejects as long as nobody knows whether there is one. */
async function hasMapKey() {
  if (!mapClient && !await loadBranding())
    throw new Error('unknown map key')
  return Boolean(mapClient)
}

let asking: Promise<boolean> | undefined

/** Whether the enterprise has time and place written on its photos. All fields of a page and all photos of a batch share one question. */
function wantsWatermark() {
  asking ??= getByModule({ module: 'enterprise_config' })
    .then(({ data }) => Boolean(data?.enterprise_config?.enable_photo_watermark ?? true))
    .finally(() => { asking = undefined })
  return asking
}

/** Where photos were taken. A minute later the phone may be somewhere else, and is not asked any more. */
async function placeOf(shot: PhotoOrigin) {
  if (!shot.position && Date.now() - shot.time > 60_000)
    throw new Error('unknown place')
  return shot.position ??= await getPosition('gcj02')
}

const lookingUp = new Map<string, Promise<string>>()

/** Photos of one machine share one question: the map service refuses too many at a time. */
function addressNear(position: Position) {
  const place = [position.latitude, position.longitude].map(degrees => degrees.toFixed(3)).join()
  if (!lookingUp.has(place))
    lookingUp.set(place, addressOf(position).finally(() => lookingUp.delete(place)))
  return lookingUp.get(place)!
}

/** The address of where photos were taken, or of where the phone is; "" when there is none within a few seconds. */
export async function getLocationAddress(shot: PhotoOrigin = { time: Date.now() }) {
  const address = hasMapKey().then(async hasKey => hasKey ? addressNear(await placeOf(shot)) : '')
  return within(8000, address).catch(() => '')
}

/** The address for a staff member's photos; false when nothing shall be written on them. */
export async function photoAddress(shot: PhotoOrigin, isOnline: boolean) {
  const wish = hasMapKey().then(hasKey => hasKey && (isOnline ? wantsWatermark() : undefined))
  const isWanted = await within(10_000, wish).catch(() => undefined)
  if (isWanted)
    return getLocationAddress(shot)
  // Without an answer from the backend they are sent later, from wherever the phone is then.
  if (isWanted === undefined)
    placeOf(shot).catch(reason => console.log('Failed to get the position', reason))
  return false
}

/**
 * The path of the photo to upload: large ones are made smaller. With an address, also an empty one,
 * time and place are written on it, unless the enterprise does not want that.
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

/** As `compressorImage`; a photo that cannot be prepared is reported to the backend under the page's name. */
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
