import { read } from '@/host/storage'
import type { RightsNode } from '@/types/user'

function nodeAt(path: string) {
  let node: RightsNode | undefined = read('role')
  for (const key of path.split('.')) {
    if (!node)
      return
    node = node[key] as RightsNode | undefined
  }
  return node
}

/**
 * Whether the user has a permission, such as "customer.view". If `permission` is set, its scope must be exactly this
 * one: 1 own, 2 team, 3 all. Only use it to hide controls: the backend checks every request.
 */
export function $auth(path: string, permission = 0) {
  const node = nodeAt(path)
  return Boolean(node) && (!permission || node!.data_permission === permission)
}

/** Returns the scope of a permission (see `$auth`), or 0. */
export const dataPermission = (path: string) => Number(nodeAt(path)?.data_permission) || 0
