import type { NodeTransform } from '@vue/compiler-core'

/**
 * In the browser a `view` is a component for the sake of `hover-class` alone. Every other one is compiled to the plain
 * element that the component would draw, which costs a fraction: a list has hundreds of them.
 */
export const plainViews: NodeTransform = (node) => {
  if (node.type !== 1 || node.tag !== 'view')
    return
  const given = node.props.map(prop => prop.type === 7 && prop.name === 'bind' ? prop.arg?.loc.source : prop.name)
  // What comes in one object (`v-bind="…"`) could have it, too.
  if (given.some(name => !name || name.startsWith('hover-')))
    return
  Object.assign(node, { tag: 'uni-view', tagType: 0 })
}
