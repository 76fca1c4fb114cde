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
  /** Where the backend takes the file. */
  to?: keyof typeof uploadPaths
  filename?: string
  /** The page was opened by a scanned code: nobody is signed in. */
  isScanOpen?: boolean
  /** Without the id of the brand whose app this is. */
  unbranded?: boolean
  /** When nobody waits for it any more. */
  closed?: Promise<void>
  /** Somebody looks on until it has arrived: it does not queue behind the films of a form. */
  isAwaited?: boolean
}

/** The backend has looked at the file and does not want it. */
export class UploadRefused extends Explained {}

/** An address of a file that came without its scheme. */
export const withScheme = (address: string, scheme = 'http://') => address.startsWith('http') ? address : scheme + address

/** What is refused may have been signed by the wrong clock of a phone. Answers to uploads do not tell the time, but any other one does. */
async function wasMisdated(assumed: number) {
  if (behind === assumed)
    await send({ url: siteInfo.siteRoot }).catch(() => {})
  return behind !== assumed
}

/**
 * Sends a file; rejects with an error whose message says to the user what happened. Where the sign-in has ended it goes
 * on by itself after the next one.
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
