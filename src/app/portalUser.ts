import { findByWechatCode } from '@/api/publicPortal'
import { getCustomerCode, requestUserProfile, supportsWechat } from '@/host/signIn'
import { showFormError } from '@/state/messages'
import { trackLoading } from '@/state/pendingActions'
import { getSender } from '@/state/sender'
import { toastService } from '@/state/toast'
import { read, write } from '@/host/storage'

/** A customer who has been identified. Customers have no account. */
export interface PortalUser {
  userId: number
  nickname: string
  avatar: string
  mobile: string
  /** 1 if the customer follows the enterprise's official WeChat account. */
  subscribe: number
  /**
   * Enterprise that has identified the customer. Missing if the customer was stored by the home page of the customer
   * portal, which isn't in this repository.
   */
  enterprise_id?: number | string
}

/** Returns the customer if this enterprise has identified them. Customers have a different ID in each enterprise. */
export function getPortalUser(enterprise_id: number | string = getSender().enterprise_id) {
  const user = read<PortalUser>('portal_user')
  const identifiedBy = user?.enterprise_id ?? read<{ id: number }>('portal_enterprise')?.id
  return String(identifiedBy) === String(enterprise_id) ? user : undefined
}

/** Identifies a customer by their WeChat account. Resolves with undefined if they decline or an error was shown. */
export async function identifyCustomer(enterprise_id: number | string): Promise<PortalUser | undefined> {
  const profile = await requestUserProfile('用于完善用户头像').catch(() => undefined)
  if (!profile)
    return
  toastService.loading({ message: '加载中', forbidClick: true, delay: 0 })
  const code = await getCustomerCode().catch(() => showFormError(supportsWechat() ? '微信登录未完成，请重试' : '请在微信小程序中打开'))
  // Otherwise, if the customer is submitting an order, an error would warn that it may have been placed.
  const response = code && await trackLoading(() => findByWechatCode({ code, enterprise_id, ...profile }))
    .catch(reason => console.log('Failed to identify the customer', reason))
  toastService.clear()
  if (!response)
    return
  const { id, nickname, mobile, subscribe } = response.data
  const user = { userId: id, nickname, avatar: profile.avatar, mobile, subscribe, enterprise_id }
  write('portal_user', user)
  return user
}
