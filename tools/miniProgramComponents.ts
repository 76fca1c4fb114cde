import { relative, resolve } from 'node:path'
import type { ElementNode, NodeTransform, TemplateChildNode } from '@vue/compiler-core'
import { normalizePath } from 'vite'
import type { Plugin } from 'vite'
import { readRoutes } from './vitePlugins'

/** What stands in the framework's code for mini programs, and what shall stand there. */
const changes: Record<string, [from: string, to: string][]> = {
  /*
   * WeChat lays a node of its own around every component. That node would be the flex item in place of the
   * component's root, and would keep the classes and styles that the component is given. Every component is
   * made without it, so that its tag stands for its root, as in the browser.
   */
  'uni-mp-weixin/dist/uni.mp.esm.js': [
    ['multipleSlots: true,', 'multipleSlots: true, virtualHost: !isPageInProject,'],
  ],
  /*
   * What components are given waits in a store until their turn comes, but the framework empties the store when the
   * giver draws itself again: rows in a slot, whose turn comes late, would lose everything. Here it outlives one more drawing.
   */
  'uni-mp-vue/dist/vue.runtime.esm.js': [
    ['pruneComponentPropsCache(uid);\n  instance.__counter = instance.__counter === 0 ? 1 : 0;', 'instance.__counter = instance.__counter === 0 ? 1 : 0;\n  pruneComponentPropsCache(uid + "," + instance.__counter);'],
    ['(propsCaches[uid] || (propsCaches[uid] = []))', '(propsCaches[uid + "," + __counter] ||= [])'],
    ['const [uid, propsId] = up.split(\',\');', 'const [giver, propsId, drawing] = up.split(\',\');\n    const uid = giver + "," + drawing;'],
    ['    delete propsCaches[uid];', '    delete propsCaches[uid];\n    delete propsCaches[uid + ",0"];\n    delete propsCaches[uid + ",1"];'],
    /*
     * What answers a tap is kept by a count and the row's key. Rows in a slot are drawn when their turn comes, and the
     * count starts again whenever the giver draws itself: a later row could take the place of an earlier one, and a
     * tap would choose another record. So each drawing of a slot counts for itself, under its own place.
     */
    ['const name = \'e\' + instance.$ei++ + extraKey;', 'const name = \'e\' + (instance.$slotPlace || \'\') + instance.$ei++ + extraKey;'],
    [
      'const data = slot.fn(args, slotName + (hasIndex ? \'-\' + index : \'\'), index);\n        const path = slot.fn.path;',
      'const path = slot.fn.path;\n        const { $ei, $slotPlace } = instance;\n        Object.assign(instance, { $ei: 0, $slotPlace: (path + index).replace(/\\W+/g, \'_\') + \'_\' });\n        const data = slot.fn(args, slotName + (hasIndex ? \'-\' + index : \'\'), index);\n        Object.assign(instance, { $ei, $slotPlace });',
    ],
  ],
}

export function mendedComponents(): Plugin {
  return {
    name: 'mended-components',
    enforce: 'pre',
    transform(code, id) {
      const file = Object.keys(changes).find(name => id.split('?')[0].endsWith(name))
      if (!file)
        return
      for (const [from, to] of changes[file]) {
        if (!code.includes(from))
          this.error(`${file} lacks ${from}`)
        code = code.replace(from, () => to)
      }
      return { code, map: null }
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
    if (readRoutes().includes(normalizePath(relative(resolve('src'), context.filename)).replace(/\.vue.*/, '')))
      context.rootNode = null
  }
  else if (choices.has(node)) {
    return () => { context.rootNode = node }
  }
}

/** What fills a slot stands in a view of the compiler's own, which would cut off heights and rows of flexible boxes: it is not laid out. */
export const slotsWithoutBox: NodeTransform = (node) => {
  if (node.type !== 1 || node.tag !== 'template')
    return
  // Slots with data get their view while their component is transformed.
  return () => {
    const { loc } = node
    const fillsSlot = node.props.some(prop => prop.type === 7 && (prop.name === 'slot' || (prop.arg?.type === 4 && prop.arg.content === 'slot')))
    if (fillsSlot)
      node.props.push({ type: 6, name: 'style', nameLoc: loc, loc, value: { type: 2, content: 'display: contents', loc } })
  }
}

/** What a template tests would go to WeChat's view as it stands: a whole record or page, which is slow or fails. Only the answer goes. */
export const testsAsAnswers: NodeTransform = (root) => {
  if (root.type !== 0)
    return
  const nodes = [...root.children]
  for (const node of nodes) {
    if (node.type !== 1)
      continue
    nodes.push(...node.children)
    for (const { name, exp } of node.props.filter(prop => prop.type === 7)) {
      if (['if', 'else-if', 'show'].includes(name) && exp?.type === 4)
        exp.content = `!!(${exp.content})`
    }
  }
}

/** WeChat's views show the signs by which the framework's compiler replaces `<` and `>` as they stand. In an expression both may stay. */
export const textsAsWritten: NodeTransform = (node, context) => {
  if (node.type !== 2 || !/[<>]/.test(node.content))
    return
  const { loc } = node
  context.replaceNode({ type: 5, loc, content: { type: 4, content: JSON.stringify(node.content), isStatic: false, constType: 0, loc } })
}

/** WeChat compares what it is given by itself: the compiler knows no `v-memo`. */
export const withoutMemo: NodeTransform = (node) => {
  if (node.type === 1)
    node.props = node.props.filter(({ name }) => name !== 'memo')
}
