import type { Key, Option } from './options'

/** Names of the properties of a tree node. */
export interface FieldNames {
  label: string
  value: string
  children: string
}

export const defaultFieldNames: FieldNames = { label: 'label', value: 'value', children: 'children' }
/** For trees of records, such as departments. */
export const recordFieldNames: FieldNames = { label: 'name', value: 'id', children: 'children' }
export const regionFieldNames: FieldNames = { label: 'name', value: 'code', children: 'children' }

const levelCount = 3

export const getChildren = (node: Option | undefined, names: FieldNames): Option[] => node?.[names.children] ?? []

/** Returns the nodes in the three picker columns if `selectedRows` are selected. Each column starts with `head`. */
export function getColumns(tree: Option[], selectedRows: number[], names: FieldNames, head: Option[] = []): Option[][] {
  const columns = [[...head, ...tree]]
  while (columns.length < levelCount)
    columns.push([...head, ...getChildren(columns.slice(-1)[0][selectedRows[columns.length - 1]], names)])
  return columns
}

/** Returns the selected rows after the user has changed a column. The columns after it start at their first row. */
export function resetLaterColumns(previousRows: number[], newRows: number[]) {
  const column = newRows.findIndex((row, i) => row !== (previousRows[i] ?? 0))
  return newRows.map((row, i) => column !== -1 && i > column ? 0 : row)
}

/**
 * Returns the nodes of a path of codes, up to the first one that doesn't exist. By default, codes must have the same type
 * as in the tree.
 */
export function findNodes(tree: Option[], codes: Key[], names: FieldNames, isSame = Object.is) {
  const nodes: Option[] = []
  for (const code of codes.slice(0, levelCount)) {
    const siblings = nodes.length ? getChildren(nodes.slice(-1)[0], names) : tree
    const node = siblings.find(node => isSame(node[names.value], code))
    if (!node)
      break
    nodes.push(node)
  }
  return nodes
}

/** Returns the row of each node in its picker column. `headCount` is the number of rows before the nodes. */
export function findRows(tree: Option[], nodes: Option[], names: FieldNames, headCount = 0) {
  return Array.from({ length: levelCount }, (_, i) => {
    const siblings = i ? getChildren(nodes[i - 1], names) : tree
    return nodes[i] ? siblings.indexOf(nodes[i]) + headCount : 0
  })
}
