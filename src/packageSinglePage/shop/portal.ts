import { portalUser } from '@/app/customer'
import { read } from '@/host/storage'

/** IDs of the customer and of the shop's enterprise, or 0. The home page of the customer portal stores them. */
export const portalUserId = () => portalUser(portalEnterpriseId())?.userId ?? 0
export const portalEnterpriseId = () => read<{ id: number }>('portal_enterprise')?.id ?? 0
