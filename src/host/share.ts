import { UserError } from '@/utils/userError'
import { platform } from './system'
import { downloadFile } from './transfer'

/** Whether a page needs a share button of its own. WeChat and browsers have one in their menus. */
export const needsShareButton = () => platform === 'app'

/**
 * Shares the image at `url` with the system's share sheet. Doesn't wait for the sheet to close, because that isn't
 * always reported. On iPhones, WeChat only accepts images with a link.
 */
export async function share(summary: string, url: string) {
  let imageUrl = await downloadFile(url).catch(() => { throw new UserError('文件下载失败') })
  // #ifdef APP-PLUS
  // Current Android versions can only share images from the album.
  if (plus.os.name === 'Android')
    imageUrl = await uni.saveImageToPhotosAlbum({ filePath: imageUrl }).then(({ path }) => path, () => imageUrl)
  // #endif
  uni.shareWithSystem({ type: 'image', summary, imageUrl, href: url, fail: ({ errMsg }) => console.log('Failed to share', errMsg) })
}
