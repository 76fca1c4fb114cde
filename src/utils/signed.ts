import { md5 } from 'js-md5'
import { toRaw } from 'vue'
import { siteInfo } from '@/siteInfo'
import { backendNow } from './backendTime'

export type Params = Record<string, any>

/** What the backend knows a request by. Customers' requests have no token, and nobody's enterprise. */
export interface SignedFields {
  token?: string | null
  enterprise_id?: number | string
  /** Only where the build belongs to one brand enterprise or one agent. */
  brand_enterprise_id?: number
  agent_id?: number
  channel?: number
  /** Unix seconds */
  timestamp: number
  sign: string
}

/** Which of the backend's clients this is. */
export const channel = 10

/**
 * Writes the signed fields into the caller's own object, which the backend's callers rely on.
 * The raw object is taken, so that no watcher of a reactive one sees them come.
 */
export function signed(params: object, fields: Partial<SignedFields> & Params): SignedFields & Params {
  const raw = toRaw(params)
  const timestamp = Math.floor(backendNow() / 1000)
  return Object.assign(Object.isFrozen(raw) ? { ...raw } : raw, fields, { timestamp, sign: md5(timestamp + siteInfo.requestSalt) })
}

/** The ids of a build that belongs to one brand enterprise or one agent. */
export function buildIds() {
  return {
    ...(siteInfo.brandEnterpriseId && { brand_enterprise_id: siteInfo.brandEnterpriseId }),
    ...(siteInfo.agentId && { agent_id: siteInfo.agentId }),
  }
}
