/*
 * Puts uploaded files into the store under random paths and returns their URLs. One function
 * serves the paths with and without sign-in, and the avatar path also saves the full URL on the
 * user.
 */
import { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { refuse } from '../core/refusal'
import type { Answers } from '../core/answer'
import type { Context } from '../core/context'
import { extensionOf } from '../core/files'
import { assetScheme } from '../pictures'

async function upload({ store, params, session }: Context) {
  const file: File = params.file instanceof File ? params.file : refuse('没有收到文件')
  // Customer pages upload without a token. An expired or empty token is rejected.
  if ('token' in params && !session)
    refuse('请先登录', '001')
  // The `filename` parameter takes precedence, because the file's own name may lack an extension.
  const extension = extensionOf(params.filename) ?? extensionOf(file.name) ?? refuse('不支持上传此类型的文件')
  const url = `/files/${randomUUID()}${extension}`
  store.file.push({ path: url, content: Buffer.from(await file.arrayBuffer()) })
  return { data: { url, full_url: assetScheme + url, size: file.size } }
}

export const openAnswers: Answers = {
  '/upload/file': upload,
  '/upload/upload_goods_avatar': upload,
}

export const answers: Answers = {
  '/upload/img': upload,
  '/upload/update_avatar': async (context) => {
    // The upload comes first, so a refused file leaves the old avatar in place.
    const answer = await upload(context)
    context.user.avatar = answer.data.full_url
    return answer
  },
}
