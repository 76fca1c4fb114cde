import type { ResponseEnvelope } from '../../src/types/common'
import type { Context } from './context'
import { rejectRequest } from './requestError'

/** An API operation. Returns the response without `success`, usually `{ data }` or `{ data, count }`. */
export type Operation = (context: Context) => Partial<ResponseEnvelope> | Promise<Partial<ResponseEnvelope>>

/** Operations by path, such as '/customer/list'. */
export type Operations = Record<string, Operation>

/** The exports of a file in `operations/`. `operations` require a signed-in user, `publicOperations` don't. */
export interface Domain {
  operations?: Operations
  publicOperations?: Operations
}

/** Wraps an operation so that it rejects users without a permission, such as "customer.add". */
export function guarded(permission: string, operation: Operation): Operation {
  return context => context.getPermission(permission) ? operation(context) : rejectRequest('您没有此操作的权限')
}

/** Applies `guarded` to several operations. */
export function guardAll(permission: string, operations: Operations): Operations {
  return Object.fromEntries(Object.entries(operations).map(([path, operation]) => [path, guarded(permission, operation)]))
}
