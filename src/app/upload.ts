import { uploadPaths } from '@/api/app'
import { send } from '@/host/http'
import { uploadNow, uploadWhenFree } from '@/host/transfer'
import { siteInfo } from '@/siteInfo'
import { getContext } from '@/state/pageStack'
import { sender } from '@/state/sender'
import { pendingSilentSignIn } from '@/state/session'
import type { UploadResult } from '@/types/common'
import { behind } from '@/utils/backendTime'
import { isSignInOver, signInAgain } from '@/utils/request'
import { channel, signed } from '@/utils/signed'
import { parseJson } from '@/utils/json'
import { Explained } from '@/utils/explained'

export interface UploadOptions {
  /** Operation that receives the file. Default: "file". */
  to?: keyof typeof uploadPaths
  filename?: string
  /** For pages that were opened by QR code. The upload then has no token. */
  isScanOpen?: boolean
  /** Omits the ID of the brand. */
  unbranded?: boolean
  /** Aborts the upload when it resolves. */
  closed?: Promise<void>
  /** Starts the upload immediately, because the user waits for it. Default: it waits while three others are running. */
  isAwaited?: boolean
}

/** The backend has rejected the file. */
export class UploadRefused extends Explained {}

/** Adds the scheme to a URL that has none. */
export const withScheme = (address: string, scheme = 'http://') => address.startsWith('http') ? address : scheme + address

/**
 * Whether the upload may have been rejected because the phone's clock is wrong, which makes the signature invalid.
 * Responses to uploads don't contain the time, so this sends another request to get it.
 */
async function wasMisdated(assumed: number) {
  if (behind === assumed)
    await send({ url: siteInfo.siteRoot }).catch(() => {})
  return behind !== assumed
}

/**
 * Uploads a file. If it fails, the message of the error is for the user. If the session has expired, continues after
 * the user has signed in again.
 */
export async function uploadFile(path: string, options: UploadOptions = {}, isRepeated = false): Promise<NonNullable<UploadResult['data']>> {
  const { to = 'file', filename, isScanOpen, unbranded, closed, isAwaited } = options
  const { isCustomer, token, enterprise_id } = sender()
  const page = getContext()
  let assumed = behind
  function fields() {
    assumed = behind
    return signed({}, {
      ...(filename && { filename }),
      ...(!isScanOpen && !isCustomer && { token: token ?? '' }),
      enterprise_id,
      ...(siteInfo.brandEnterpriseId && !unbranded && { brand_enterprise_id: siteInfo.brandEnterpriseId }),
      channel,
    })
  }
  const { status, body } = await (isAwaited ? uploadNow : uploadWhenFree)({ url: siteInfo.siteRoot + uploadPaths[to], path, fields, closed }).catch((reason) => {
    throw new Explained(reason instanceof Explained ? `文件上传失败:${reason.message}` : '文件上传失败，请检查网络后重试')
  })
  const answer = parseJson<UploadResult | undefined>(body, undefined)
  if (status !== 200 || typeof answer !== 'object')
    throw new Explained(`文件上传失败:${status}`)
  if (isSignInOver(answer) && !isScanOpen && !isCustomer && !isRepeated) {
    await pendingSilentSignIn(token)
    if (await signInAgain(answer, token, page))
      return uploadFile(path, options, true)
    throw new Explained(answer.msg || '请先登录')
  }
  if (!answer.success && !isRepeated && await wasMisdated(assumed))
    return uploadFile(path, options, true)
  if (!answer.success || !answer.data?.full_url)
    throw new UploadRefused(answer.msg || '文件上传失败')
  return { ...answer.data, full_url: withScheme(answer.data.full_url) }
}
