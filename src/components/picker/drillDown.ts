import { getChildren } from './cascade'
import type { FieldNames } from './cascade'
import { isSameKey } from './options'
import type { Key, Option } from './options'

/** Level of a selected path in a tree. `value` is null if no node of this level is selected yet. */
export interface Crumb {
  label: string
  value: Key | null
  node?: Option
}

export const unselected: Crumb = { label: '请选择', value: null }

export const getSelected = (crumbs: Crumb[]) => crumbs.filter(({ value }) => value !== null)
export const getValues = (crumbs: Crumb[]) => getSelected(crumbs).map(({ value }) => value!)
export const getText = (crumbs: Crumb[]) => getSelected(crumbs).map(({ label }) => label).join('/')

const toCrumb = (node: Option, names: FieldNames): Crumb => ({ label: node[names.label], value: node[names.value], node })

/**
 * Returns the nodes that can be selected next: the children of the last selected node, or its siblings if it has no
 * children.
 */
export function getNextNodes(tree: Option[], crumbs: Crumb[], names: FieldNames) {
  return crumbs.slice(0, -1).reduce((level, { node }) => {
    const children = getChildren(node, names)
    return children.length ? children : level
  }, tree)
}

export function selectNode(crumbs: Crumb[], node: Option, names: FieldNames): Crumb[] {
  return [...crumbs.slice(0, -1), toCrumb(node, names), ...(getChildren(node, names).length ? [unselected] : [])]
}

export const goBackTo = (crumbs: Crumb[], index: number): Crumb[] => [...crumbs.slice(0, index), unselected]

/** Returns the values on the path from the root to the first node with this value, or an empty array. */
export function findPath(tree: Option[], value: Key, names: FieldNames): Key[] {
  for (const node of tree) {
    if (node[names.value] === value)
      return [value]
    const path = findPath(getChildren(node, names), value, names)
    if (path.length)
      return [node[names.value], ...path]
  }
  return []
}

/** Converts a path of values to levels. If a value doesn't exist at its level, no node is selected there. */
export function toCrumbs(tree: Option[], path: Key[], names: FieldNames): Crumb[] {
  if (!tree.length)
    return [unselected]
  const crumbs: Crumb[] = []
  for (const value of path) {
    const node = getNextNodes(tree, [...crumbs, unselected], names).find(node => isSameKey(node[names.value], value))
    crumbs.push(node ? toCrumb(node, names) : unselected)
  }
  return getChildren(crumbs.slice(-1)[0]?.node, names).length ? [...crumbs, unselected] : crumbs
}
