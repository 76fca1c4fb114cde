import { relative, resolve } from 'node:path'
import { NodeTypes } from '@vue/compiler-core'
import type { ElementNode, NodeTransform, TemplateChildNode } from '@vue/compiler-core'
import { normalizePath } from 'vite'
import type { Plugin } from 'vite'
import { applyPatches } from './packagePatches'
import type { Patch } from './packagePatches'
import { readRoutes } from './vitePlugins'

/** Patches for the framework's mini program runtime, by file. */
const patches: Record<string, Patch[]> = {
  /*
   * WeChat wraps every component in an element of its own. In a flex container, that wrapper would be the flex item
   * instead of the component's root, and it would keep the classes and styles that the parent sets. `virtualHost`
   * removes it, so that layouts are the same as in the browser.
   */
  'uni-mp-weixin/dist/uni.mp.esm.js': [
    ['multipleSlots: true,', 'multipleSlots: true, virtualHost: !isPageInProject,'],
  ],
  /*
   * The framework caches the props of a component until it renders, but clears the cache when the parent renders
   * again. Components in a slot render later and would lose their props. This keeps the cache for one more render of
   * the parent.
   */
  'uni-mp-vue/dist/vue.runtime.esm.js': [
    ['pruneComponentPropsCache(uid);\n  instance.__counter = instance.__counter === 0 ? 1 : 0;', 'instance.__counter = instance.__counter === 0 ? 1 : 0;\n  pruneComponentPropsCache(uid + "," + instance.__counter);'],
    ['(propsCaches[uid] || (propsCaches[uid] = []))', '(propsCaches[uid + "," + __counter] ||= [])'],
    ['const [uid, propsId] = up.split(\',\');', 'const [parentId, propsId, renderCount] = up.split(\',\');\n    const uid = parentId + "," + renderCount;'],
    ['    delete propsCaches[uid];', '    delete propsCaches[uid];\n    delete propsCaches[uid + ",0"];\n    delete propsCaches[uid + ",1"];'],
    /*
     * The framework stores event handlers by a counter and the row's key. Rows in a slot render later, and the
     * counter restarts whenever the parent renders. A later row could then replace the handler of an earlier one, and
     * a tap would select the wrong record. This gives every rendered slot its own counter and prefix.
     */
    ['const name = \'e\' + instance.$ei++ + extraKey;', 'const name = \'e\' + (instance.$slotPrefix || \'\') + instance.$ei++ + extraKey;'],
    [
      'const data = slot.fn(args, slotName + (hasIndex ? \'-\' + index : \'\'), index);\n        const path = slot.fn.path;',
      'const path = slot.fn.path;\n        const { $ei, $slotPrefix } = instance;\n        Object.assign(instance, { $ei: 0, $slotPrefix: (path + index).replace(/\\W+/g, \'_\') + \'_\' });\n        const data = slot.fn(args, slotName + (hasIndex ? \'-\' + index : \'\'), index);\n        Object.assign(instance, { $ei, $slotPrefix });',
    ],
    /*
     * A new component runs its watchers while its parent renders. Vue would then render the parent again whenever one
     * of the values changes that the watchers read, and some pages would never stop rendering.
     */
    ['      });\n      flushPreFlushCbs();', '      });\n      pauseTracking();\n      flushPreFlushCbs();\n      resetTracking();'],
    // Ignores the second tap of a double tap if something else has appeared there.
    [/^/g, 'import { isSecondTap } from \'@/host/wechatTaps\';\n'],
    ['const invoker = (e) => {', 'const invoker = (e) => {\n    if (isSecondTap(e, invoker))\n      return;'],
  ],
}

export function miniProgramPatches(): Plugin {
  return {
    name: 'mini-program-patches',
    enforce: 'pre',
    transform(code, id) {
      const file = Object.keys(patches).find(name => id.split('?')[0].endsWith(name))
      return file ? { code: applyPatches(file, code, patches[file]), map: null } : undefined
    },
  }
}

type Context = Parameters<NodeTransform>[1] & {
  /** The element that gets the classes, styles and other attributes that the parent sets. */
  rootNode: unknown
  /** Whether classes are compiled to arrays. */
  miniProgram: { class: { array: boolean } }
}

const rootBranches = new WeakSet<object>()
const isElement = (node: TemplateChildNode): node is ElementNode => node.type === NodeTypes.ELEMENT && node.tag !== 'template'
const isElseBranch = ({ props }: ElementNode) => props.some(({ name }) => name === 'else' || name === 'else-if')

/**
 * The framework's compiler only supports a single root element. If the root has several branches (`v-if`, `v-else`),
 * each of them has to get the attributes that the parent sets.
 */
export const transformRootBranches: NodeTransform = (node, base) => {
  const context = base as Context
  if (node.type === NodeTypes.ROOT) {
    // Compiles classes to strings. If the root is another component, it also gets the classes from the parent, and
    // arrays would be nested.
    context.miniProgram.class.array = false
    const [first, ...others] = node.children.filter(isElement)
    if (others.length && others.every(isElseBranch))
      [first, ...others].forEach(branch => rootBranches.add(branch))
    // Pages have no parent that sets attributes.
    if (readRoutes().includes(normalizePath(relative(resolve('src'), context.filename)).replace(/\.vue.*/, '')))
      context.rootNode = null
  }
  else if (rootBranches.has(node)) {
    return () => { context.rootNode = node }
  }
}

/**
 * The compiler wraps slot content in a `view`, which would break heights and flex layouts. `display: contents`
 * excludes the wrapper from the layout.
 */
export const transformSlotContent: NodeTransform = (node) => {
  if (node.type !== NodeTypes.ELEMENT || node.tag !== 'template')
    return
  const { loc } = node
  const fillsSlot = node.props.some(prop => prop.type === NodeTypes.DIRECTIVE
    && (prop.name === 'slot' || (prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION && prop.arg.content === 'slot')))
  if (fillsSlot) {
    node.props.push({
      type: NodeTypes.ATTRIBUTE,
      name: 'style',
      nameLoc: loc,
      loc,
      value: { type: NodeTypes.TEXT, content: 'display: contents', loc },
    })
  }
}

/**
 * Converts the conditions of `v-if` and `v-show` to booleans. Otherwise the framework would send the tested value
 * itself to WeChat's view, for example a whole record, which is slow or fails.
 */
export const transformConditions: NodeTransform = (root) => {
  if (root.type !== NodeTypes.ROOT)
    return
  const nodes = [...root.children]
  for (const node of nodes) {
    if (node.type !== NodeTypes.ELEMENT)
      continue
    nodes.push(...node.children)
    for (const { name, exp } of node.props.filter(prop => prop.type === NodeTypes.DIRECTIVE)) {
      if (['if', 'else-if', 'show'].includes(name) && exp?.type === NodeTypes.SIMPLE_EXPRESSION)
        exp.content = `!!(${exp.content})`
    }
  }
}

/** Removes `v-memo`, which the framework's compiler doesn't support. WeChat skips unchanged data by itself. */
export const removeMemo: NodeTransform = (node) => {
  if (node.type === NodeTypes.ELEMENT)
    node.props = node.props.filter(({ name }) => name !== 'memo')
}

/** Renames `role` to `aria-role`, because WeChat ignores `role`. Screen readers use it to announce switches. */
export const renameRole: NodeTransform = (node) => {
  if (node.type === NodeTypes.ELEMENT)
    node.props.filter(({ name }) => name === 'role').forEach((prop) => { prop.name = 'aria-role' })
}
