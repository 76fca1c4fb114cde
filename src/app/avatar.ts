import { chooseMedia } from '@/host/media'
import { showFormError } from '@/state/messages'
import { toastService } from '@/state/toast'
import { read } from '@/host/storage'
import { keepOwn } from './account'
import { preparePhoto } from './photos'
import { uploadFile } from './upload'

/**
 * Lets somebody choose a picture and sends it; `page` names the page in reports of failures. Resolves with its address,
 * with nothing when there is none, of which the person knows by then.
 */
export async function sendPicture(page: string, to: 'avatar' | 'picture') {
  let failure = '无法读取图片，请检查权限'
  try {
    const [file] = await chooseMedia({ kind: 'image' })
    if (file?.type !== 'image')
      return
    toastService.loading({ message: '上传中...', forbidClick: true, delay: 0 })
    failure = '文件上传失败'
    const path = await preparePhoto(file, false, page)
    failure = '图片上传失败'
    const { full_url } = await uploadFile(path, { to, isAwaited: true })
    toastService.clear()
    return full_url
  }
  catch (reason) {
    console.error(reason)
    toastService.clear()
    showFormError(failure)
  }
}

/** Lets the user choose a new picture of themselves. */
export async function uploadAvatar(page: string) {
  const user = read('user')
  const avatar = await sendPicture(page, 'avatar')
  if (avatar)
    keepOwn(user, { avatar })
}
