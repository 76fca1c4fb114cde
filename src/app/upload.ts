import { uploadPaths } from '@/api/app'
import { send } from '@/host/http'
import { uploadNow, uploadWhenFree } from '@/host/transfer'
import { siteInfo } from '@/siteInfo'
import { getContext } from '@/state/pageStack'
import { getSender } from '@/state/sender'
import { getPendingSilentSignIn } from '@/state/session'
import type { UploadResult } from '@/types/common'
import { clockOffset } from '@/utils/backendTime'
import { isSessionExpired, requestSignIn } from '@/utils/request'
import { channel, signParams } from '@/utils/signParams'
import { parseJson } from '@/utils/json'
import { UserError } from '@/utils/userError'

export interface UploadOptions {
  /** Operation that receives the file. Default: "file". */
  to?: keyof typeof uploadPaths
  filename?: string
  /** For customer pages. The upload then has no token. */
  isScanOpen?: boolean
  /** Omits the ID of the brand. */
  omitsBrand?: boolean
  /** Aborts the upload when it resolves. */
  formClosed?: Promise<void>
  /** Starts the upload immediately, because the user waits for it. Default: it waits while three others are running. */
  skipsQueue?: boolean
}

/** The backend has rejected the file. */
export class UploadRejected extends UserError {}

/** Adds the scheme to a URL that has none. */
export const withScheme = (fileUrl: string, scheme = 'http://') => fileUrl.startsWith('http') ? fileUrl : scheme + fileUrl

/**
 * Whether the upload may have been rejected because the phone's clock is wrong, which makes the signature invalid.
 * Responses to uploads don't contain the time, so this sends another request to get it.
 */
async function hadWrongTime(offsetWhenSigned: number) {
  if (clockOffset === offsetWhenSigned)
    await send({ url: siteInfo.siteRoot }).catch(() => {})
  return clockOffset !== offsetWhenSigned
}

/**
 * Uploads a file. If it fails, the message of the error is for the user. If the session has expired, continues after
 * the user has signed in again.
 */
export async function uploadFile(path: string, options: UploadOptions = {}, isRetry = false): Promise<NonNullable<UploadResult['data']>> {
  const { to = 'file', filename, isScanOpen, omitsBrand, formClosed, skipsQueue } = options
  const { isCustomer, token, enterprise_id } = getSender()
  const page = getContext()
  let offsetWhenSigned = clockOffset
  function fields() {
    offsetWhenSigned = clockOffset
    return signParams({}, {
      ...(filename && { filename }),
      ...(!isScanOpen && !isCustomer && { token: token ?? '' }),
      enterprise_id,
      ...(siteInfo.brandEnterpriseId && !omitsBrand && { brand_enterprise_id: siteInfo.brandEnterpriseId }),
      channel,
    })
  }
  const { status, body } = await (skipsQueue ? uploadNow : uploadWhenFree)({
    url: siteInfo.siteRoot + uploadPaths[to],
    path,
    fields,
    formClosed,
  }).catch((reason) => {
    throw new UserError(reason instanceof UserError ? `文件上传失败:${reason.message}` : '文件上传失败，请检查网络后重试')
  })
  const response = parseJson<UploadResult | undefined>(body, undefined)
  // The response isn't from the backend, but for example from a proxy. The HTTP status doesn't matter.
  if (typeof response?.success !== 'boolean')
    throw new UserError(`文件上传失败:${status}`)
  if (isSessionExpired(response) && !isScanOpen && !isCustomer && !isRetry) {
    await getPendingSilentSignIn(token)
    if (await requestSignIn(response, token, page))
      return uploadFile(path, options, true)
    throw new UserError(response.msg || '请先登录')
  }
  if (!response.success && !isRetry && await hadWrongTime(offsetWhenSigned))
    return uploadFile(path, options, true)
  if (!response.success || !response.data?.full_url)
    throw new UploadRejected(response.msg || '文件上传失败')
  return { ...response.data, full_url: withScheme(response.data.full_url) }
}
