import { isAlbumDenied, saveImage } from '@/host/album'
import { showFormError, showSuccess } from '@/state/messages'
import { offerSettings } from './position'

/** Saves an image to the user's album or downloads, and shows whether that worked. */
export async function saveToAlbum(image: string | Promise<string>) {
  try {
    if (await saveImage(image))
      showSuccess('保存图片成功')
    else
      showFormError('请长按图片保存')
  }
  catch (reason) {
    console.log('Failed to save the image', reason)
    // If the user has denied access to the album once, WeChat and iPhones don't ask again.
    if (isAlbumDenied(reason))
      offerSettings('保存图片失败，需要相册权限')
    else
      showFormError('保存图片失败')
  }
}
