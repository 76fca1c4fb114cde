import { findByWechatCode } from '@/api/publicPortal'
import { customerCode, userProfile } from '@/host/signIn'
import { showFormError } from '@/state/messages'
import { toastService } from '@/state/toast'
import { write } from '@/utils/storage'

/** A customer who has told who they are, as the pages for customers keep it. */
export interface PortalUser {
  userId: number
  nickname: string
  avatar: string
  mobile: string
  /** 1: follows the enterprise's official account */
  subscribe: number
}

/** Asks a customer without an account who they are. Resolves with nothing when they decline or it fails, of which they know then. */
export async function identifyCustomer(enterprise_id: number | string): Promise<PortalUser | undefined> {
  const profile = await userProfile('用于完善用户头像').catch(() => undefined)
  if (!profile)
    return
  toastService.loading({ message: '加载中', forbidClick: true, delay: 0 })
  const code = await customerCode().catch(() => undefined)
  const answer = code && await findByWechatCode({ code, enterprise_id, ...profile }).catch(reason => console.log('未能识别客户', reason))
  toastService.clear()
  if (!code)
    showFormError('请在微信中打开')
  if (!answer)
    return
  const { id, nickname, mobile, subscribe } = answer.data
  const user = { userId: id, nickname, avatar: profile.avatar, mobile, subscribe }
  write('portal_user', user)
  return user
}
