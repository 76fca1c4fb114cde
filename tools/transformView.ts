import { ElementTypes, NodeTypes } from '@vue/compiler-core'
import type { NodeTransform } from '@vue/compiler-core'

/**
 * In the browser, `view` is only a component because of `hover-class`. A `view` without it is compiled to the element
 * that the component would render. This is many times faster, and a list has hundreds of them.
 */
export const transformView: NodeTransform = (node) => {
  if (node.type !== NodeTypes.ELEMENT || node.tag !== 'view')
    return
  const attributes = node.props.map(prop => prop.type === NodeTypes.DIRECTIVE && prop.name === 'bind' ? prop.arg?.loc.source : prop.name)
  // `v-bind="object"` may contain a hover class, too.
  if (attributes.some(name => !name || name.startsWith('hover-')))
    return
  Object.assign(node, { tag: 'uni-view', tagType: ElementTypes.ELEMENT })
}
