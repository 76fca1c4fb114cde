import type { CategoryNode } from '../../src/types/common'

export function categoryNode(id: number, name: string, children?: CategoryNode[]): CategoryNode {
  return {
    id,
    name,
    parent_id: 0,
    is_publish: 1,
    ...(children && { children: children.map(child => ({ ...child, parent_id: id })) }),
  }
}

/** Returns the categories from the top level down to the one with this ID, or an empty list. */
export function categoryPath(tree: CategoryNode[], id: unknown): CategoryNode[] {
  for (const node of tree) {
    if (node.id === Number(id))
      return [node]
    const below = categoryPath(node.children ?? [], id)
    if (below.length)
      return [node, ...below]
  }
  return []
}

export const pathNames = (tree: CategoryNode[], id: unknown) => categoryPath(tree, id).map(({ name }) => name).join('/')
