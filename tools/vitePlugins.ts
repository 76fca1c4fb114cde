import { readdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import process from 'node:process'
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
      // In the browser the framework has such a table already.
      const routes = process.env.UNI_PLATFORM === 'h5' ? '__uniRoutes.map(({ alias, path }) => (alias || path).slice(1))' : JSON.stringify(readRoutes())
      return `export const routes = ${routes}`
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
