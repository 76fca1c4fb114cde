import type { NodeTransform } from '@vue/compiler-core'

/**
 * In the browser, `view` is only a component because of `hover-class`. This compiles all others to the element that
 * the component would render, which is many times faster. A list has hundreds of them.
 */
export const transformView: NodeTransform = (node) => {
  if (node.type !== 1 || node.tag !== 'view')
    return
  const attributes = node.props.map(prop => prop.type === 7 && prop.name === 'bind' ? prop.arg?.loc.source : prop.name)
  // `v-bind="object"` may contain a hover class, too.
  if (attributes.some(name => !name || name.startsWith('hover-')))
    return
  Object.assign(node, { tag: 'uni-view', tagType: 0 })
}
