import { getPortalUser } from '@/app/portalUser'
import { read } from '@/host/storage'

/** Returns the ID of the customer, or 0 if the shop's enterprise hasn't identified them. */
export const getPortalUserId = () => getPortalUser(getPortalEnterpriseId())?.userId ?? 0
/**
 * Returns the ID of the shop's enterprise, or 0. It is stored by the home page of the customer portal, which isn't part
 * of this repository.
 */
export const getPortalEnterpriseId = () => read<{ id: number }>('portal_enterprise')?.id ?? 0
