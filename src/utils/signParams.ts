import { md5 } from 'js-md5'
import { toRaw } from 'vue'
import { siteInfo } from '@/siteInfo'
import { getBackendNow } from './backendTime'

export type Params = Record<string, any>

/**
 * Fields that are added to the parameters of a request. On customer pages the token is empty. Public requests have
 * neither token nor enterprise.
 */
export interface SignedFields {
  token?: string | null
  enterprise_id?: number | string
  /** Only set if the app was built for a single brand enterprise or agent. */
  brand_enterprise_id?: number
  agent_id?: number
  channel?: number
  /** In seconds. */
  timestamp: number
  sign: string
}

/** Identifies this app among the clients of the backend. */
export const channel = 10

/**
 * Adds `fields`, the time and the signature to `params` itself, or to a copy if it is frozen. Uses the raw object, so
 * that watchers don't run.
 */
export function signParams(params: object, fields: Partial<SignedFields> & Params): SignedFields & Params {
  const raw = toRaw(params)
  const timestamp = Math.floor(getBackendNow() / 1000)
  return Object.assign(Object.isFrozen(raw) ? { ...raw } : raw, fields, { timestamp, sign: md5(timestamp + siteInfo.requestSalt) })
}

/** Returns the IDs of the brand enterprise and agent that the app was built for, if any. */
export function getBuildIds() {
  return {
    ...(siteInfo.brandEnterpriseId && { brand_enterprise_id: siteInfo.brandEnterpriseId }),
    ...(siteInfo.agentId && { agent_id: siteInfo.agentId }),
  }
}
