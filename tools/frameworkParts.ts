import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { normalizePath, parseAst, transformWithEsbuild } from 'vite'
import type { Plugin } from 'vite'
import { mendFramework } from './mendedPackages'

const framework = normalizePath(createRequire(import.meta.url).resolve('@dcloudio/uni-h5/dist/uni-h5.es.js'))

/** A declaration of the framework, or a line that does something to one. */
interface Piece {
  text: string
  names: string[]
  needs: Set<Piece>
  /** The exports that need it. */
  users: string[]
}

function eachNode(node: any, visit: (node: any) => void) {
  if (!node || typeof node !== 'object')
    return
  visit(node)
  for (const [part, value] of Object.entries(node)) {
    // The name of a property stands for no variable, but `uni.request` is the export "request".
    if ((part !== 'property' && part !== 'key') || node.computed || node.object?.name === 'uni')
      eachNode(value, visit)
  }
}

function namesIn(node: unknown) {
  const names = new Set<string>()
  eachNode(node, ({ type, name }) => type === 'Identifier' && names.add(name))
  return [...names]
}

function assignedIn(node: unknown) {
  const names = new Set<string>()
  eachNode(node, ({ type, left, argument }) => {
    const target = type === 'AssignmentExpression' ? left : type === 'UpdateExpression' ? argument : undefined
    if (target?.type === 'Identifier')
      names.add(target.name)
  })
  return [...names]
}

/** The framework's code as modules, each with what the same exports need: so none can need another one in a circle. */
function partFramework(code: string) {
  const body: any[] = parseAst(code).body
  const textOf = ({ start, end }: { start: number, end: number }) => code.slice(start, end)
  const imports = body.filter(({ type }) => type === 'ImportDeclaration').map(textOf)
  const exported = new Map<string, string>(body.flatMap(({ type, specifiers }) =>
    type === 'ExportNamedDeclaration' ? specifiers.map(({ exported, local }: any) => [exported.name, local.name]) : []))

  const pieceOf = new Map<string, Piece>()
  const pieces = body.filter(({ type }) => !/^(?:Im|Ex)port/.test(type))
    .flatMap(node => node.declarations?.map((declaration: any) => ({ node: declaration, kind: `${node.kind} ` })) ?? { node, kind: '' })
    .map(({ node, kind }) => {
      const piece: Piece = { text: kind + textOf(node), names: namesIn(node.id), needs: new Set(), users: [] }
      piece.names.forEach(name => pieceOf.set(name, piece))
      return { piece, node }
    })
  for (const { piece, node } of pieces) {
    const needed = namesIn(node).flatMap(name => pieceOf.get(name) ?? [])
    needed.forEach(other => piece.needs.add(other))
    // Only the module that declares a variable can give it another value.
    assignedIn(node).forEach(name => pieceOf.get(name)?.needs.add(piece))
    // A line that declares nothing does something to what it mentions first, or else belongs to the start.
    if (!piece.names.length)
      (needed[0] ?? pieceOf.get(exported.get('plugin')!)).needs.add(piece)
  }

  function use(piece: Piece, user: string) {
    if (piece.users.at(-1) === user)
      return
    piece.users.push(user)
    piece.needs.forEach(other => use(other, user))
  }
  exported.forEach((local, name) => pieceOf.has(local) && use(pieceOf.get(local)!, name))

  const partOf = new Map<string, Piece[]>()
  for (const { piece } of pieces) {
    const key = piece.users.join()
    if (key)
      partOf.set(key, [...partOf.get(key) ?? [], piece])
  }
  const parts = [...partOf.values()]
  const idOf = new Map(parts.flatMap((part, index) => part.map(piece => [piece, `${framework}?part=${index}`] as [Piece, string])))
  const importOf = (name: string, own = name) => `import { ${name} as ${own} } from '${idOf.get(pieceOf.get(name)!)}'`

  const codeOf = new Map(parts.map((part) => {
    const foreign = new Set(part.flatMap(({ needs }) => [...needs]).filter(piece => !part.includes(piece)).flatMap(({ names }) => names))
    return [idOf.get(part[0])!, [
      ...imports,
      ...[...foreign].map(name => importOf(name)),
      ...part.map(({ text }) => text),
      `export { ${part.flatMap(({ names }) => names)} }`,
    ].join('\n')]
  }))
  return { codeOf, importOf: (name: string, own?: string) => importOf(exported.get(name)!, own) }
}

/**
 * The framework is one module of 75 KB: whoever shows a wheel, a canvas or a photo would bring all of it into the first
 * file. Builds get it in parts, each with what the same exports need, so that a page loads what it needs.
 */
export function frameworkParts(): Plugin {
  let parts: ReturnType<typeof partFramework>
  return {
    name: 'framework-parts',
    enforce: 'pre',
    apply: 'build',
    async configResolved({ define = {} }) {
      // What belongs to features that no page uses goes first.
      const features = Object.fromEntries(Object.entries(define).filter(([name]) => name.startsWith('__UNI_FEATURE_')).map(([name, value]) => [name, String(value)]))
      const source = mendFramework(readFileSync(framework, 'utf8'))
      const { code } = await transformWithEsbuild(source, framework, { define: features, minifySyntax: true, sourcemap: false })
      parts = partFramework(code)
    },
    load(id) {
      if (id === framework)
        this.error('the framework is imported in a way that frameworkParts does not know')
      return parts.codeOf.get(id)
    },
    transform: {
      // After the framework's own plugins have added their imports.
      order: 'post',
      handler: code => code.includes('@dcloudio/uni-h5')
        ? {
            code: code.replace(/import\s*\{([^}]+)\}\s*from\s*['"]@dcloudio\/uni-h5['"]/g, (_, names: string) =>
              [...names.matchAll(/([\w$]+)(?:\s+as\s+([\w$]+))?/g)].map(([, name, own = name]) => parts.importOf(name, own)).join('\n')),
            map: null,
          }
        : undefined,
    },
  }
}
