import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { normalizePath, parseAst, transformWithEsbuild } from 'vite'
import type { Plugin } from 'vite'
import { patchFramework } from './packagePatches'

const framework = normalizePath(createRequire(import.meta.url).resolve('@dcloudio/uni-h5/dist/uni-h5.es.js'))

/** A top-level declaration of the framework, or a top-level statement with side effects. */
interface Piece {
  text: string
  names: string[]
  needs: Set<Piece>
  /** Names of the exports that need it. */
  usedBy: string[]
}

function forEachNode(node: any, visit: (node: any) => void) {
  if (!node || typeof node !== 'object')
    return
  visit(node)
  for (const [part, value] of Object.entries(node)) {
    // Property names aren't variables. Exception: `uni.request` refers to the export `request`.
    if ((part !== 'property' && part !== 'key') || node.computed || node.object?.name === 'uni')
      forEachNode(value, visit)
  }
}

function getNames(node: unknown) {
  const names = new Set<string>()
  forEachNode(node, ({ type, name }) => type === 'Identifier' && names.add(name))
  return [...names]
}

function getAssignedNames(node: unknown) {
  const names = new Set<string>()
  forEachNode(node, ({ type, left, argument }) => {
    const target = type === 'AssignmentExpression' ? left : type === 'UpdateExpression' ? argument : undefined
    if (target?.type === 'Identifier')
      names.add(target.name)
  })
  return [...names]
}

/**
 * Splits the framework's code into parts, each of which becomes a module. A part contains the declarations that are
 * needed by the same exports, which rules out circular imports.
 */
function splitIntoParts(code: string) {
  const body: any[] = parseAst(code).body
  const getText = ({ start, end }: { start: number, end: number }) => code.slice(start, end)
  const imports = body.filter(({ type }) => type === 'ImportDeclaration').map(getText)
  const exported = new Map<string, string>(body.flatMap(({ type, specifiers }) =>
    type === 'ExportNamedDeclaration' ? specifiers.map(({ exported, local }: any) => [exported.name, local.name]) : []))

  const pieceByName = new Map<string, Piece>()
  const pieces = body.filter(({ type }) => !/^(?:Im|Ex)port/.test(type))
    .flatMap(node => node.declarations?.map((declaration: any) => ({ node: declaration, kind: `${node.kind} ` })) ?? { node, kind: '' })
    .map(({ node, kind }) => {
      const piece: Piece = { text: kind + getText(node), names: getNames(node.id), needs: new Set(), usedBy: [] }
      piece.names.forEach(name => pieceByName.set(name, piece))
      return { piece, node }
    })
  for (const { piece, node } of pieces) {
    const needed = getNames(node).flatMap(name => pieceByName.get(name) ?? [])
    needed.forEach(other => piece.needs.add(other))
    // Imported variables are read-only, so the assignment has to be in the module that declares the variable.
    getAssignedNames(node).forEach(name => pieceByName.get(name)?.needs.add(piece))
    // A statement that declares nothing belongs to the first declaration it refers to, or else to `plugin`, which the
    // app always loads.
    if (!piece.names.length)
      (needed[0] ?? pieceByName.get(exported.get('plugin')!)).needs.add(piece)
  }

  function markAsUsed(piece: Piece, exportName: string) {
    if (piece.usedBy.at(-1) === exportName)
      return
    piece.usedBy.push(exportName)
    piece.needs.forEach(other => markAsUsed(other, exportName))
  }
  exported.forEach((local, name) => pieceByName.has(local) && markAsUsed(pieceByName.get(local)!, name))

  const partByExports = new Map<string, Piece[]>()
  for (const { piece } of pieces) {
    const key = piece.usedBy.join()
    if (key)
      partByExports.set(key, [...partByExports.get(key) ?? [], piece])
  }
  const parts = [...partByExports.values()]
  const idByPiece = new Map(parts.flatMap((part, index) => part.map(piece => [piece, `${framework}?part=${index}`] as [Piece, string])))
  const createImport = (name: string, alias = name) => `import { ${name} as ${alias} } from '${idByPiece.get(pieceByName.get(name)!)}'`

  const codeById = new Map(parts.map((part) => {
    const imported = new Set(part.flatMap(({ needs }) => [...needs]).filter(piece => !part.includes(piece)).flatMap(({ names }) => names))
    return [idByPiece.get(part[0])!, [
      ...imports,
      ...[...imported].map(name => createImport(name)),
      ...part.map(({ text }) => text),
      `export { ${part.flatMap(({ names }) => names)} }`,
    ].join('\n')]
  }))
  return { codeById, createImport: (name: string, alias?: string) => createImport(exported.get(name)!, alias) }
}

/**
 * Splits the framework, a single module of 75 KB, so that each page only loads the parts it needs. Otherwise a single
 * page with a picker, a canvas or an image would add all of it to the first chunk.
 */
export function frameworkChunks(): Plugin {
  let parts: ReturnType<typeof splitIntoParts>
  return {
    name: 'framework-chunks',
    enforce: 'pre',
    apply: 'build',
    async configResolved({ define = {} }) {
      // Removes the code of features that no page uses, before the rest is split.
      const features = Object.fromEntries(Object.entries(define).filter(([name]) => name.startsWith('__UNI_FEATURE_')).map(([name, value]) => [name, String(value)]))
      const source = patchFramework(readFileSync(framework, 'utf8'))
      const { code } = await transformWithEsbuild(source, framework, { define: features, minifySyntax: true, sourcemap: false })
      parts = splitIntoParts(code)
    },
    load(id) {
      if (id === framework)
        this.error('frameworkChunks only supports named imports from "@dcloudio/uni-h5"')
      return parts.codeById.get(id)
    },
    transform: {
      // Runs after the framework's own plugins, because they add imports.
      order: 'post',
      handler: code => code.includes('@dcloudio/uni-h5')
        ? {
            code: code.replace(/import\s*\{([^}]+)\}\s*from\s*['"]@dcloudio\/uni-h5['"]/g, (_, names: string) =>
              [...names.matchAll(/([\w$]+)(?:\s+as\s+([\w$]+))?/g)].map(([, name, alias = name]) => parts.createImport(name, alias)).join('\n')),
            map: null,
          }
        : undefined,
    },
  }
}
