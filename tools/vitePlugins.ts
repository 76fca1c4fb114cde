import { readdirSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import process from 'node:process'
import { parseJson } from '@dcloudio/uni-cli-shared'
import type { Plugin } from 'vite'

/** Provides the routes of this build as `virtual:routes`, read from pages.json. */
export function virtualRoutes(): Plugin {
  const id = 'virtual:routes'
  return {
    name: 'virtual-routes',
    enforce: 'pre',
    resolveId: source => source === id ? `\0${id}` : undefined,
    load(source) {
      if (source !== `\0${id}`)
        return
      this.addWatchFile(resolve('src/pages.json'))
      // In the browser, the framework already has a list of routes.
      const routes = process.env.UNI_PLATFORM === 'h5'
        ? '__uniRoutes.map(({ alias, path }) => (alias || path).slice(1))'
        : JSON.stringify(readRoutes())
      return `export const routes = ${routes}`
    },
  }
}

export function readRoutes(): string[] {
  const pagesJson = parseJson(readFileSync('src/pages.json', 'utf8'), true, 'src/pages.json')
  const subpackageRoutes = (pagesJson.subPackages ?? []).flatMap((subpackage: { root: string, pages: { path: string }[] }) =>
    subpackage.pages.map(page => `${subpackage.root}/${page.path}`))
  return [...pagesJson.pages.map((page: { path: string }) => page.path), ...subpackageRoutes]
}

/** Uses short file names, because the first script contains those of all pages. */
export function shortFileNames(): Plugin {
  return {
    name: 'short-file-names',
    outputOptions: options => ({ ...options, chunkFileNames: 'assets/[hash].js', assetFileNames: 'assets/[hash][extname]' }),
  }
}

/**
 * Lets Chromium compile whole scripts in the background while they load. Otherwise it compiles each function at its
 * first call, which delays the first list or form. Other browsers ignore the comment.
 */
export function eagerCompilation(): Plugin {
  return {
    name: 'eager-compilation',
    generateBundle: {
      // The comment has to be in the first line, above the code that Vite inserts.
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

/**
 * Stops the build if a component and a script have the same name, such as `List.vue` and `list.ts`. The mini program
 * would lose the component's script without an error.
 */
export function uniqueFileNames(): Plugin {
  return {
    name: 'unique-file-names',
    buildStart() {
      const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
      const components = new Map(files.filter(file => file.endsWith('.vue')).map(file => [file.slice(0, -4).toLowerCase(), file]))
      for (const file of files.filter(file => file.endsWith('.ts'))) {
        const component = components.get(file.slice(0, -3).toLowerCase())
        if (component) {
          this.error(
            `Rename src/${file} or src/${component}: without their extensions, the names must differ in more than upper and lower case`,
          )
        }
      }
    },
  }
}
