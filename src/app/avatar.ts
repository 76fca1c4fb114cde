import { chooseMedia } from '@/host/media'
import { showFormError } from '@/state/messages'
import { toastService } from '@/state/toast'
import { read, write } from '@/utils/storage'
import { preparePhoto } from './photos'
import { uploadFile } from './upload'

/** Lets the user choose a new picture of themselves; `page` names the page in reports of failures. */
export async function uploadAvatar(page: string) {
  let failure = '无法读取图片，请检查权限'
  try {
    const [file] = await chooseMedia({ kind: 'image' })
    if (file?.type !== 'image')
      return
    toastService.loading({ message: '上传中...', forbidClick: true, delay: 0 })
    failure = '文件上传失败'
    const path = await preparePhoto(file, false, page)
    failure = '图片上传失败'
    const { full_url } = await uploadFile(path, { to: 'avatar' })
    write('user', { ...read('user')!, avatar: full_url })
    toastService.clear()
  }
  catch (reason) {
    console.error(reason)
    toastService.clear()
    showFormError(failure)
  }
}
