import { portalUser } from '@/app/customer'
import { read } from '@/host/storage'

/** Who looks at a portal, and whose it is: the portal's home page keeps both. */
export const portalUserId = () => portalUser(portalEnterpriseId())?.userId ?? 0
export const portalEnterpriseId = () => read<{ id: number }>('portal_enterprise')?.id ?? 0
