import type { Plugin } from 'vite'

const mark = 'shown-later:'

/**
 * The browser loads a component whose import ends with "// shown later" once it is to be seen.
 * The phone app and the mini program have everything with them.
 */
export function shownLater(): Plugin {
  return {
    name: 'shown-later',
    enforce: 'pre',
    apply: 'build',
    transform: (code, id) => id.endsWith('.vue')
      ? { code: code.replace(/(import \w+ from ')(.+\.vue') \/\/ shown later/g, `$1${mark}$2`), map: null }
      : undefined,
    async resolveId(source, importer) {
      if (source.startsWith(mark))
        return `\0${mark}${(await this.resolve(source.slice(mark.length), importer))!.id}`
    },
    load(id) {
      if (id.startsWith(`\0${mark}`))
        return `import { defineAsyncComponent } from 'vue'\nexport default defineAsyncComponent(() => import('${id.slice(mark.length + 1)}'))`
    },
  }
}
