import type { Plugin } from 'vite'

/** Stands in the browser's first script, in place of Vite's own. */
const loader = `
const here = {}

// Many servers answer a missing file with the start page, some stores with 403.
const isGone = ({ ok, status, headers }) => ok ? /html/.test(headers.get('content-type')) : [403, 404].includes(status)

function bring(address) {
  return here[address] = here[address] || fetch(address)
    .then(answer => isGone(answer) ? Promise.reject(Error('gone')) : answer.ok ? answer.blob() : Promise.reject(Error(answer.status)))
    .then(() => {}, (reason) => {
      delete here[address]
      throw reason
    })
}

export const __vitePreload = (load, files, base) => Promise.all(files.map(file => bring(new URL(file, base).href))).then(load)
`

/**
 * Browsers before 2026 never ask again for a script that a bad line has swallowed while it was imported. So a page is
 * imported once all its files are here, from the browser's cache.
 */
export function wholePages(): Plugin {
  return {
    name: 'whole-pages',
    enforce: 'pre',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // Vite names no files where there is only one.
          resolveDependencies: (page, files, { hostType }) => files.length || hostType === 'html' ? files : [page],
        },
      },
    }),
    load: id => id.includes('vite/preload-helper') ? loader : undefined,
  }
}
