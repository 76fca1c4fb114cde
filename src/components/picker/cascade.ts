import type { Key, Option } from './options'

export interface NodeNames {
  label: string
  value: string
  children: string
}

export const defaultNames: NodeNames = { label: 'label', value: 'value', children: 'children' }
/** Keys in trees of records, such as departments. */
export const nodeNames: NodeNames = { label: 'name', value: 'id', children: 'children' }
export const regionNames: NodeNames = { label: 'name', value: 'code', children: 'children' }

const levels = 3

export const getChildren = (node: Option | undefined, names: NodeNames): Option[] => node?.[names.children] ?? []

/** Returns the rows of the three picker columns if the rows `at` are selected. Each column starts with `head`. */
export function getColumns(tree: Option[], at: number[], names: NodeNames, head: Option[] = []): Option[][] {
  const columns = [[...head, ...tree]]
  while (columns.length < levels)
    columns.push([...head, ...getChildren(columns.slice(-1)[0][at[columns.length - 1]], names)])
  return columns
}

/** Returns the selected rows after the user has changed a column. The columns after it start at their first row. */
export function resetLaterColumns(before: number[], after: number[]) {
  const column = after.findIndex((row, i) => row !== (before[i] ?? 0))
  return after.map((row, i) => column !== -1 && i > column ? 0 : row)
}

/**
 * Returns the nodes of a path of codes, up to the first one that doesn't exist. Codes must have the same type as in the
 * tree.
 */
export function findNodes(tree: Option[], codes: Key[], names: NodeNames) {
  const found: Option[] = []
  for (const code of codes.slice(0, levels)) {
    const siblings = found.length ? getChildren(found.slice(-1)[0], names) : tree
    const node = siblings.find(node => node[names.value] === code)
    if (!node)
      break
    found.push(node)
  }
  return found
}

/** Returns the row of each node in its picker column. `heads` is the number of rows before the nodes. */
export function findRows(tree: Option[], nodes: Option[], names: NodeNames, heads = 0) {
  return Array.from({ length: levels }, (_, i) => {
    const siblings = i ? getChildren(nodes[i - 1], names) : tree
    return nodes[i] ? siblings.indexOf(nodes[i]) + heads : 0
  })
}
