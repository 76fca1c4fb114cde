import type { Plugin } from 'vite'

/** Replaces Vite's preload helper in the browser's first script. */
const preloadHelper = `
const loading = {}

// For a missing file, many servers return the start page, and some storage services return 403.
const isMissing = ({ ok, status, headers }) => ok ? /html/.test(headers.get('content-type')) : [403, 404].includes(status)

function prefetch(url) {
  return loading[url] = loading[url] || fetch(url)
    .then(response => isMissing(response) ? Promise.reject(Error('gone')) : response.ok ? response.blob() : Promise.reject(Error(response.status)))
    .then(() => {}, (reason) => {
      delete loading[url]
      throw reason
    })
}

export const __vitePreload = (load, files, base) => Promise.all(files.map(file => prefetch(new URL(file, base).href))).then(load)
`

/**
 * Browsers before 2026 never retry an import that has failed because of the network. So all files of a page are
 * fetched first, which can be retried, and then imported from the cache.
 */
export function pagePrefetch(): Plugin {
  return {
    name: 'page-prefetch',
    enforce: 'pre',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // Vite passes no files if the page consists of a single file.
          resolveDependencies: (page, files, { hostType }) => files.length || hostType === 'html' ? files : [page],
        },
      },
    }),
    load: id => id.includes('vite/preload-helper') ? preloadHelper : undefined,
  }
}
