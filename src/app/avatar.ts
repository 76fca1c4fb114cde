import { chooseMedia } from '@/host/media'
import { showFormError } from '@/state/messages'
import { getContext } from '@/state/pageStack'
import { trackAction } from '@/state/pendingActions'
import { read } from '@/host/storage'
import { UserError } from '@/utils/userError'
import { updateOwnUser } from './account'
import { preparePhoto } from './photos'
import { uploadFile } from './upload'

/**
 * Lets the user choose an image and uploads it. Resolves with its URL, or with undefined if the user has canceled or an
 * error was shown. `reportName` is the name of the page in error reports.
 */
export async function uploadImage(reportName: string, to: 'avatar' | 'image') {
  let errorText = ''
  try {
    const [file] = await chooseMedia({ kind: 'image' })
    if (file?.type !== 'image')
      return
    return await trackAction({ key: uploadImage, page: getContext(), text: '上传中...', isSent: false }, async () => {
      errorText = '文件上传失败'
      const path = await preparePhoto(file, false, reportName)
      errorText = '图片上传失败'
      return (await uploadFile(path, { to, skipsQueue: true })).full_url
    })
  }
  catch (reason) {
    console.error(reason)
    showFormError(errorText || (reason instanceof UserError ? reason.message : '无法读取图片，请检查权限'))
  }
}

/** Lets the user replace their own photo. */
export async function changeAvatar(reportName: string) {
  const user = read('user')
  const avatar = await uploadImage(reportName, 'avatar')
  if (avatar)
    updateOwnUser(user, { avatar })
}
