import { readFileSync } from 'node:fs'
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

/** The control kit's entry registers all of its 140 controls in the browser; easycom already finds the few that pages use. */
export function slimControlKit(): Plugin {
  return {
    name: 'slim-control-kit',
    enforce: 'pre',
    transform(code, id) {
      if (/uview-plus\/index\.js$/.test(id.split('?')[0]))
        return { code: code.replace(/import\.meta\.glob\([^)]*\)/, '{}'), map: null }
    },
  }
}

/** The framework's coloured title-bar shadows, which no page uses, fetch their picture from a foreign host. */
export function noForeignShadows(): Plugin {
  return {
    name: 'no-foreign-shadows',
    enforce: 'pre',
    load: id => /framework.*shadow\.css/.test(id) ? '' : undefined,
  }
}
