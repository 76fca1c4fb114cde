import { findByWechatCode } from '@/api/publicPortal'
import { getCustomerCode, requestUserProfile, supportsWechat } from '@/host/signIn'
import { showFormError } from '@/state/messages'
import { sender } from '@/state/sender'
import { toastService } from '@/state/toast'
import { read, write } from '@/host/storage'

/** A customer who has told who they are, as the pages for customers keep it. */
export interface PortalUser {
  userId: number
  nickname: string
  avatar: string
  mobile: string
  /** 1: follows the enterprise's official account */
  subscribe: number
  /** To whom they have told it; a portal's own home page leaves it out. */
  enterprise_id?: number | string
}

/** Whom the enterprise knows as its customer: to another one they are somebody else. */
export function portalUser(enterprise_id: number | string = sender().enterprise_id) {
  const user = read<PortalUser>('portal_user')
  const known = user?.enterprise_id ?? read<{ id: number }>('portal_enterprise')?.id
  return String(known) === String(enterprise_id) ? user : undefined
}

/** Asks a customer without an account who they are. Resolves with nothing when they decline or it fails, of which they know then. */
export async function identifyCustomer(enterprise_id: number | string): Promise<PortalUser | undefined> {
  const profile = await requestUserProfile('用于完善用户头像').catch(() => undefined)
  if (!profile)
    return
  toastService.loading({ message: '加载中', forbidClick: true, delay: 0 })
  const code = await getCustomerCode().catch(() => showFormError(supportsWechat() ? '微信登录未完成，请重试' : '请在微信中打开'))
  const answer = code && await findByWechatCode({ code, enterprise_id, ...profile }).catch(reason => console.log('Failed to identify the customer', reason))
  toastService.clear()
  if (!answer)
    return
  const { id, nickname, mobile, subscribe } = answer.data
  const user = { userId: id, nickname, avatar: profile.avatar, mobile, subscribe, enterprise_id }
  write('portal_user', user)
  return user
}
