import { getPortalUser } from '@/app/portalUser'
import { read } from '@/host/storage'

/** IDs of the customer and of the shop's enterprise, or 0. The home page of the customer portal stores them. */
export const getPortalUserId = () => getPortalUser(getPortalEnterpriseId())?.userId ?? 0
export const getPortalEnterpriseId = () => read<{ id: number }>('portal_enterprise')?.id ?? 0
