import type { NodeTransform } from '@vue/compiler-core'

/**
 * In the browser a `view` is a component, for the sake of `hover-class` alone, and a list has hundreds of them. They are
 * compiled to the plain elements that the component would draw; App.vue says how one looks that is pressed.
 */
export const plainViews: NodeTransform = (node) => {
  if (node.type !== 1 || node.tag !== 'view')
    return
  Object.assign(node, { tag: 'uni-view', tagType: 0 })
  for (const prop of node.props) {
    if (prop.name === 'hover-class')
      prop.name = 'hover'
    else if (prop.type === 7 && prop.arg?.type === 4 && prop.arg.content === 'hover-class')
      prop.arg.content = 'hover'
  }
}
