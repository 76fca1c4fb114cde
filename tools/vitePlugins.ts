import { readdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import process from 'node:process'
import type { GetModuleInfo } from 'rollup'
import type { Plugin } from 'vite'

/**
 * `virtual:routes` gives the code the list of routes that this build really has,
 * taken from pages.json, so that there is no second table to keep alike.
 */
export function routeTable(): Plugin {
  const id = 'virtual:routes'
  return {
    name: 'route-table',
    enforce: 'pre',
    resolveId: source => source === id ? `\0${id}` : undefined,
    load(source) {
      if (source !== `\0${id}`)
        return
      this.addWatchFile(resolve('src/pages.json'))
      return `export const routes = ${JSON.stringify(readRoutes())}`
    },
  }
}

/** The gallery of components is in no release build; tools/uni.mjs says which builds have it. */
const hasGallery = () => process.env.UNI_CUSTOM_CONTEXT?.includes('GALLERY') ?? false

export function readRoutes(): string[] {
  const text = readFileSync('src/pages.json', 'utf8')
  const ofThisBuild = hasGallery() ? text : text.replace(/\/\/ #ifdef GALLERY.*?\/\/ #endif/gs, '')
  const table = JSON.parse(ofThisBuild.replace(/^\s*\/\/.*$/gm, ''))
  const inPackages = (table.subPackages ?? []).flatMap((pack: { root: string, pages: { path: string }[] }) =>
    pack.pages.map(page => `${pack.root}/${page.path}`))
  return [...table.pages.map((page: { path: string }) => page.path), ...inPackages]
}

/**
 * A phone on a weak line pays for each file that a page loads. What at least every fourth page needs comes in one,
 * which all pages after the first one find on the phone.
 */
export function sharedFile(): Plugin {
  let fileOf: Map<string, string>

  function findFiles(getModuleInfo: GetModuleInfo, ids: Iterable<string>) {
    const everything = [...ids].map(id => getModuleInfo(id)!)
    const reach = (from: string, seen = new Set<string>()) => {
      if (!seen.has(from)) {
        seen.add(from)
        getModuleInfo(from)!.importedIds.forEach(id => reach(id, seen))
      }
      return seen
    }
    const atStart = new Set(everything.filter(({ id, isEntry }) => isEntry || /pages\/Login\.vue/.test(id)).flatMap(({ id }) => [...reach(id)]))
    const pages = everything.filter(({ dynamicImporters }) => dynamicImporters.length)
    const uses = new Map<string, number>()
    pages.forEach(({ id }) => reach(id).forEach(used => uses.set(used, (uses.get(used) ?? 0) + 1)))
    const shared = [...uses].filter(([id, count]) => count >= pages.length / 4 && !atStart.has(id))
    // What a file needs comes with it unless it has been given another one.
    return new Map([...[...atStart].map(id => [id, 'start'] as const), ...shared.map(([id]) => [id, 'shared'] as const)])
  }

  return {
    name: 'shared-file',
    outputOptions: options => ({
      ...options,
      manualChunks(id, { getModuleIds, getModuleInfo }) {
        fileOf ??= findFiles(getModuleInfo, getModuleIds())
        return fileOf.get(id)
      },
    }),
  }
}

/** The browser's first script lists the files of every page, whose names would be a part of the first load. */
export function shortFileNames(): Plugin {
  return {
    name: 'short-file-names',
    outputOptions: options => ({ ...options, chunkFileNames: 'assets/[hash].js', assetFileNames: 'assets/[hash][extname]' }),
  }
}

/**
 * Browsers compile a function when it is called first, which makes the first list or form slow. Chromium's own comment
 * lets them compile the whole file beside the page, while it comes; others pass over it.
 */
export function compiledAhead(): Plugin {
  return {
    name: 'compiled-ahead',
    generateBundle: {
      // The comment has to stand first, above what Vite puts there.
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk')
            file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        }
      },
    },
  }
}

/** A mini program loses the script of `List.vue`, without a word, when a `list.ts` lies beside it. */
export function distinctNames(): Plugin {
  return {
    name: 'distinct-names',
    buildStart() {
      const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
      const components = new Map(files.filter(file => file.endsWith('.vue')).map(file => [file.slice(0, -4).toLowerCase(), file]))
      for (const file of files.filter(file => file.endsWith('.ts'))) {
        const component = components.get(file.slice(0, -3).toLowerCase())
        if (component)
          this.error(`src/${file} must not be called like src/${component}`)
      }
    },
  }
}
