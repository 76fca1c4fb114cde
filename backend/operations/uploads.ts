import { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { rejectRequest } from '../core/requestError'
import type { Operations } from '../core/operation'
import type { Context } from '../core/context'
import { getAllowedExtension } from '../core/files'
import { originPlaceholder } from '../images/index'

async function upload({ store, params, session }: Context) {
  const file: File = params.file instanceof File ? params.file : rejectRequest('没有收到文件')
  // Customer pages upload without a token. An expired or empty token is rejected.
  if ('token' in params && !session)
    rejectRequest('请先登录', '001')
  const extension = getAllowedExtension(params.filename) ?? getAllowedExtension(file.name) ?? rejectRequest('不支持上传此类型的文件')
  const url = `/files/${randomUUID()}${extension}`
  store.file.push({ path: url, content: Buffer.from(await file.arrayBuffer()) })
  return { data: { url, full_url: originPlaceholder + url, size: file.size } }
}

export const publicOperations: Operations = {
  '/upload/file': upload,
  '/upload/upload_goods_avatar': upload,
}

export const operations: Operations = {
  '/upload/img': upload,
  '/upload/update_avatar': async (context) => {
    const response = await upload(context)
    context.user.avatar = response.data.full_url
    return response
  },
}
