import type { Key, Option } from './options'

export interface NodeNames {
  label: string
  value: string
  children: string
}

export const defaultNames: NodeNames = { label: 'label', value: 'value', children: 'children' }
/** What trees of records, such as departments, and the tree of regions call the same. */
export const nodeNames: NodeNames = { label: 'name', value: 'id', children: 'children' }
export const regionNames: NodeNames = { label: 'name', value: 'code', children: 'children' }

const levels = 3

export const childrenOf = (node: Option | undefined, names: NodeNames): Option[] => node?.[names.children] ?? []

/** The rows of the three wheels when these rows are under their indicators. `head` stands first in every wheel. */
export function cascade(tree: Option[], at: number[], names: NodeNames, head: Option[] = []): Option[][] {
  const columns = [[...head, ...tree]]
  while (columns.length < levels)
    columns.push([...head, ...childrenOf(columns.slice(-1)[0][at[columns.length - 1]], names)])
  return columns
}

/** Wheels after the turned one start from their first row. */
export function turned(before: number[], after: number[]) {
  const column = after.findIndex((row, i) => row !== (before[i] ?? 0))
  return after.map((row, i) => column !== -1 && i > column ? 0 : row)
}

/** The nodes of a path of codes, as far as it exists; codes match only with their type. */
export function nodesOf(tree: Option[], codes: Key[], names: NodeNames) {
  const found: Option[] = []
  for (const code of codes.slice(0, levels)) {
    const siblings = found.length ? childrenOf(found.slice(-1)[0], names) : tree
    const node = siblings.find(node => node[names.value] === code)
    if (!node)
      break
    found.push(node)
  }
  return found
}

/** The rows on which the wheels show these nodes. */
export function rowsOf(tree: Option[], nodes: Option[], names: NodeNames, heads = 0) {
  return Array.from({ length: levels }, (_, i) => {
    const siblings = i ? childrenOf(nodes[i - 1], names) : tree
    return nodes[i] ? siblings.indexOf(nodes[i]) + heads : 0
  })
}
