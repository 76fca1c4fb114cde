import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { normalizePath, parseAst, transformWithEsbuild } from 'vite'
import type { Plugin } from 'vite'
import { patchFramework } from './packagePatches'

const framework = normalizePath(createRequire(import.meta.url).resolve('@dcloudio/uni-h5/dist/uni-h5.es.js'))

/** A top-level declaration of the framework, or a top-level statement with side effects. */
interface Statement {
  text: string
  names: string[]
  needs: Set<Statement>
  /** Names of the exports that need this statement. */
  usedBy: string[]
}

function forEachNode(node: any, visit: (node: any) => void) {
  if (!node || typeof node !== 'object')
    return
  visit(node)
  for (const [key, value] of Object.entries(node)) {
    // Property names aren't variables. Exception: `uni.request` refers to the export `request`.
    if ((key !== 'property' && key !== 'key') || node.computed || node.object?.name === 'uni')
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
 * Splits the framework's code into modules. Statements that are needed by exactly the same exports go into one module.
 * This prevents circular imports, because statements that need each other are always needed by the same exports.
 */
function splitIntoModules(code: string) {
  const body: any[] = parseAst(code).body
  const getText = ({ start, end }: { start: number, end: number }) => code.slice(start, end)
  const imports = body.filter(({ type }) => type === 'ImportDeclaration').map(getText)
  const exported = new Map<string, string>(body.flatMap(({ type, specifiers }) =>
    type === 'ExportNamedDeclaration' ? specifiers.map(({ exported, local }: any) => [exported.name, local.name]) : []))

  const statementByName = new Map<string, Statement>()
  const statements = body.filter(({ type }) => !/^(?:Im|Ex)port/.test(type))
    .flatMap(node => node.declarations?.map((declaration: any) => ({ node: declaration, kind: `${node.kind} ` })) ?? { node, kind: '' })
    .map(({ node, kind }) => {
      const statement: Statement = { text: kind + getText(node), names: getNames(node.id), needs: new Set(), usedBy: [] }
      statement.names.forEach(name => statementByName.set(name, statement))
      return { statement, node }
    })
  for (const { statement, node } of statements) {
    const needed = getNames(node).flatMap(name => statementByName.get(name) ?? [])
    needed.forEach(other => statement.needs.add(other))
    // Imported variables are read-only, so a variable has to be in the same module as the statements that assign it.
    // Statements that need each other always are.
    getAssignedNames(node).forEach(name => statementByName.get(name)?.needs.add(statement))
    // A statement that declares nothing belongs to the first declaration it refers to, or else to `plugin`, which the
    // app always loads.
    if (!statement.names.length)
      (needed[0] ?? statementByName.get(exported.get('plugin')!)).needs.add(statement)
  }

  function markAsUsed(statement: Statement, exportName: string) {
    if (statement.usedBy.at(-1) === exportName)
      return
    statement.usedBy.push(exportName)
    statement.needs.forEach(other => markAsUsed(other, exportName))
  }
  exported.forEach((local, name) => statementByName.has(local) && markAsUsed(statementByName.get(local)!, name))

  const moduleByExports = new Map<string, Statement[]>()
  for (const { statement } of statements) {
    const key = statement.usedBy.join()
    if (key)
      moduleByExports.set(key, [...moduleByExports.get(key) ?? [], statement])
  }
  const modules = [...moduleByExports.values()]
  const idByStatement = new Map(modules.flatMap((module, index) =>
    module.map(statement => [statement, `${framework}?part=${index}`] as [Statement, string])))
  const createLocalImport = (name: string, alias = name) =>
    `import { ${name} as ${alias} } from '${idByStatement.get(statementByName.get(name)!)}'`

  const codeById = new Map(modules.map((module) => {
    const imported = new Set(module
      .flatMap(({ needs }) => [...needs])
      .filter(statement => !module.includes(statement))
      .flatMap(({ names }) => names))
    return [idByStatement.get(module[0])!, [
      ...imports,
      ...[...imported].map(name => createLocalImport(name)),
      ...module.map(({ text }) => text),
      `export { ${module.flatMap(({ names }) => names)} }`,
    ].join('\n')]
  }))
  return { codeById, createImport: (name: string, alias?: string) => createLocalImport(exported.get(name)!, alias) }
}

/**
 * Splits the framework, which is a single large module, so that each page only loads the parts it needs. Otherwise the
 * first chunk would contain every component that any page uses, such as pickers and canvases.
 */
export function frameworkChunks(): Plugin {
  let modules: ReturnType<typeof splitIntoModules>
  return {
    name: 'framework-chunks',
    enforce: 'pre',
    apply: 'build',
    async configResolved({ define = {} }) {
      // Removes the code of features that no page uses, before the rest is split.
      const features = Object.fromEntries(Object.entries(define)
        .filter(([name]) => name.startsWith('__UNI_FEATURE_'))
        .map(([name, value]) => [name, String(value)]))
      const source = patchFramework(readFileSync(framework, 'utf8'))
      const { code } = await transformWithEsbuild(source, framework, { define: features, minifySyntax: true, sourcemap: false })
      modules = splitIntoModules(code)
    },
    load(id) {
      if (id === framework)
        this.error('frameworkChunks only supports named imports from "@dcloudio/uni-h5"')
      return modules.codeById.get(id)
    },
    transform: {
      // Runs after the framework's own plugins, because they add imports.
      order: 'post',
      handler: code => code.includes('@dcloudio/uni-h5')
        ? {
            code: code.replace(
              /import\s*\{([^}]+)\}\s*from\s*['"]@dcloudio\/uni-h5['"]/g,
              (_, names: string) =>
                [...names.matchAll(/([\w$]+)(?:\s+as\s+([\w$]+))?/g)]
                  .map(([, name, alias = name]) => modules.createImport(name, alias))
                  .join('\n'),
            ),
            map: null,
          }
        : undefined,
    },
  }
}
