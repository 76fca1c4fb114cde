import { appendMiniLog } from '@/api/common'
import { getByModule } from '@/api/commonConfig'
import { fitInto, redraw } from '@/host/canvas'
import type { ChosenFile } from '@/host/media'
import { locate } from '@/host/position'
import { siteInfo } from '@/siteInfo'
import { within } from '@/utils/timing'
import watermarkImage, { timeAndPlace, watermarkContent } from '@/utils/watermarkImage'
import { addressOf } from './geocoding'
import { Explained } from '@/utils/explained'

/** Without a key for the map service there is no address to be had. */
const hasMapKey = () => Boolean(siteInfo.qqMapKey) && siteInfo.qqMapKey !== '1'

let asking: Promise<boolean> | undefined

/** Whether the enterprise has time and place written on its photos. All fields of a page and all photos of a batch share one question. */
function wantsWatermark() {
  asking ??= getByModule({ module: 'enterprise_config' })
    .then(({ data }) => Boolean(data?.enterprise_config?.enable_photo_watermark ?? true))
    .finally(() => { asking = undefined })
  return asking
}

/** The address of where the phone is, for a photo; "" when there is none within a few seconds. */
export async function getLocationAddress() {
  if (!hasMapKey())
    return ''
  return within(8000, locate('gcj02').then(addressOf)).catch(() => '')
}

/** The address for a staff member's photo; false when nothing shall be written on it. */
export async function photoAddress(isOnline: boolean) {
  return isOnline && hasMapKey() && await within(10_000, wantsWatermark()).catch(() => false) ? getLocationAddress() : false
}

/**
 * The path of the photo to upload: large ones are made smaller. With an address, also an empty one,
 * time and place are written on it, unless the enterprise does not want that.
 */
export async function compressorImage({ url, size }: Pick<ChosenFile, 'url' | 'size'>, address: string | false = false) {
  const isStamped = address !== false && await within(10_000, wantsWatermark()).catch(() => true)
  if (size / 1024 > 600) {
    return redraw(url, {
      layout: fitInto(4096),
      quality: 0.2,
      draw: (pen, sheet) => isStamped && watermarkContent(pen, sheet, timeAndPlace(address)),
    })
  }
  return isStamped ? watermarkImage(url, timeAndPlace(address)) : url
}

/** As `compressorImage`; a photo that cannot be prepared is reported to the backend under the page's name. */
export async function preparePhoto(file: Pick<ChosenFile, 'url' | 'size'>, address: string | false, page: string) {
  try {
    return await compressorImage(file, address)
  }
  catch (reason) {
    console.error(reason)
    appendMiniLog({ breadcrumb: `上传附件失败！页面：${page}，图片url：，压缩前：${JSON.stringify([file])}` }).catch(() => {})
    throw new Explained('文件上传失败')
  }
}
