import { childrenOf } from './cascade'
import type { NodeNames } from './cascade'
import type { Key, Option } from './options'

/** Level of a selected path in a tree. `value` is null if no node of this level is selected yet. */
export interface Crumb {
  label: string
  value: Key | null
  node?: Option
}

export const open: Crumb = { label: '请选择', value: null }

export const chosenOf = (crumbs: Crumb[]) => crumbs.filter(({ value }) => value !== null)
export const valuesOf = (crumbs: Crumb[]) => chosenOf(crumbs).map(({ value }) => value!)
export const textOf = (crumbs: Crumb[]) => chosenOf(crumbs).map(({ label }) => label).join('/')

const crumbOf = (node: Option, names: NodeNames): Crumb => ({ label: node[names.label], value: node[names.value], node })

/**
 * Returns the nodes that can be selected next: the children of the last selected node, or its siblings if it has none.
 */
export function levelOf(tree: Option[], crumbs: Crumb[], names: NodeNames) {
  return crumbs.slice(0, -1).reduce((level, { node }) => {
    const children = childrenOf(node, names)
    return children.length ? children : level
  }, tree)
}

export function choose(crumbs: Crumb[], node: Option, names: NodeNames): Crumb[] {
  return [...crumbs.slice(0, -1), crumbOf(node, names), ...(childrenOf(node, names).length ? [open] : [])]
}

export const reopen = (crumbs: Crumb[], at: number): Crumb[] => [...crumbs.slice(0, at), open]

/** Returns the values from the root to the first node with this value. Empty if there is none. */
export function pathTo(tree: Option[], value: Key, names: NodeNames): Key[] {
  for (const node of tree) {
    if (node[names.value] === value)
      return [value]
    const below = pathTo(childrenOf(node, names), value, names)
    if (below.length)
      return [node[names.value], ...below]
  }
  return []
}

/** Converts a path of values to levels. If a value doesn't exist at its level, no node is selected there. */
export function walk(tree: Option[], path: Key[], names: NodeNames): Crumb[] {
  if (!tree.length)
    return [open]
  const crumbs: Crumb[] = []
  for (const value of path) {
    const node = levelOf(tree, [...crumbs, open], names).find(node => node[names.value] === value)
    crumbs.push(node ? crumbOf(node, names) : open)
  }
  return childrenOf(crumbs.slice(-1)[0]?.node, names).length ? [...crumbs, open] : crumbs
}
