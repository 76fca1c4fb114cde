import { read } from '@/host/storage'
import type { PermissionNode } from '@/types/user'

function findPermission(path: string) {
  let node: PermissionNode | undefined = read('role')
  for (const key of path.split('.')) {
    if (!node)
      return
    node = node[key] as PermissionNode | undefined
  }
  return node
}

/**
 * Whether the user has a permission, such as "customer.view". If `scope` is set, the permission must have exactly this
 * scope: 1 for the user's own records, 2 for records of the team, 3 for all records. Only use it to hide controls: the
 * backend checks every request.
 */
export function $auth(path: string, scope = 0) {
  const node = findPermission(path)
  return Boolean(node) && (!scope || node!.data_permission === scope)
}

/** Returns the scope of a permission (see `$auth`), or 0. */
export const dataPermission = (path: string) => Number(findPermission(path)?.data_permission) || 0
