import { relative, resolve } from 'node:path'
import type { ElementNode, NodeTransform, TemplateChildNode } from '@vue/compiler-core'
import type { Plugin } from 'vite'
import { readRoutes } from './vitePlugins'

/*
 * WeChat lays a node of its own around every component. That node would be the flex item in place of the
 * component's root, and would keep the classes and styles that the component is given. Here every component
 * is built without it, so that its tag stands for its root, as in the browser.
 */

export function componentsWithoutNode(): Plugin {
  return {
    name: 'components-without-node',
    enforce: 'pre',
    transform(code, id) {
      if (!id.split('?')[0].endsWith('uni.mp.esm.js'))
        return
      const changed = code.replace('multipleSlots: true,', '$& virtualHost: !isPageInProject,')
      if (changed === code)
        this.error('The framework no longer sets the options of components where it did')
      return { code: changed, map: null }
    },
  }
}

type Context = Parameters<NodeTransform>[1] & {
  /** The element that takes what the component is given. */
  rootNode: unknown
  /** Whether classes are written as lists. */
  miniProgram: { class: { array: boolean } }
}

const choices = new WeakSet<object>()
const isElement = (node: TemplateChildNode): node is ElementNode => node.type === 1 && node.tag !== 'template'
const isAlternative = ({ props }: ElementNode) => props.some(({ name }) => name === 'else' || name === 'else-if')

/** The framework's compiler knows single roots only: a root that is a choice (`v-if`, `v-else`) takes what it is given in each branch. */
export const everyBranchIsRoot: NodeTransform = (node, base) => {
  const context = base as Context
  if (node.type === 0) {
    // A component may pass on what it is given: as texts, so that no list comes to lie in another one.
    context.miniProgram.class.array = false
    const [first, ...others] = node.children.filter(isElement)
    if (others.length && others.every(isAlternative))
      [first, ...others].forEach(branch => choices.add(branch))
    // Nobody gives a page anything.
    if (readRoutes().includes(relative(resolve('src'), context.filename).replace(/\.vue.*/, '')))
      context.rootNode = null
  }
  else if (choices.has(node)) {
    return () => { context.rootNode = node }
  }
}
