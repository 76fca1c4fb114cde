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
 * Whether the signed-in user may use a function, such as "customer.view"; with a data permission
 * (1 own, 2 team, 3 all), whether exactly that one is granted. It only hides controls: the backend decides.
 */
export function $auth(path: string, permission = 0) {
  const node = nodeAt(path)
  return Boolean(node) && (!permission || node!.data_permission === permission)
}

/** The data permission of a function as a number, 0 without one. */
export const dataPermission = (path: string) => Number(nodeAt(path)?.data_permission) || 0
