import process from 'node:process'
import type { GetModuleInfo } from 'rollup'
import { normalizePath } from 'vite'
import type { Plugin } from 'vite'

/** Cost of one more request on a slow network, in characters of source code that load in the same time. */
const requestCost = 24_000

/** Pages that users open first, with an empty cache. Each counts as much as all other pages together. */
const entryPages = /pages\/(?:Login|Index)\.vue|ProductScanDetail\.vue/

/** Modules that are bundled into one chunk, and the pages that load it. */
interface Chunk { ids: string[], pages: Set<string>, size: number }

/**
 * Returns what merging two chunks saves for all pages: the requests, minus the code that some pages would load without
 * using it. `imported` are the chunks that the merged one imports. Each page that loads it loads them, too.
 */
function getMergeGain(one: Chunk, other: Chunk, imported = new Set<Chunk>()) {
  let gain = 0
  for (const page of new Set([...one.pages, ...other.pages])) {
    let gained = !one.pages.has(page) ? -one.size : !other.pages.has(page) ? -other.size : requestCost
    for (const { pages, size } of imported)
      gained -= pages.has(page) ? 0 : requestCost + size
    gain += entryPages.test(page) ? gained * 200 : gained
  }
  return gain
}

function mergeChunks(chunks: Chunk[], getInfo: GetModuleInfo) {
  const chunkById = new Map(chunks.flatMap(chunk => chunk.ids.map(id => [id, chunk] as const)))
  const getImports = (chunk: Chunk) => chunk.ids.flatMap(id => getInfo(id)!.importedIds).flatMap(id => chunkById.get(id) ?? [])

  /**
   * Returns the chunks that two chunks import, directly or not. Contains one of the two if another one of these
   * chunks imports it. Merging the two would then cause a circular import.
   */
  function getImported(one: Chunk, other: Chunk) {
    const imported = new Set([one, other].flatMap(getImports).filter(chunk => chunk !== one && chunk !== other))
    for (const chunk of imported)
      getImports(chunk).forEach(next => imported.add(next))
    return imported
  }

  const getPairs = (one: Chunk, others: Chunk[]) =>
    others.map(other => ({ one, other, gain: getMergeGain(one, other) })).filter(({ gain }) => gain > 0)
  let pairs = chunks.flatMap((chunk, index) => getPairs(chunk, chunks.slice(index + 1)))
  while (pairs.length) {
    const best = pairs.reduce((best, pair) => pair.gain > best.gain ? pair : best)
    const { one, other } = best
    const imported = getImported(one, other)
    const gain = imported.has(one) || imported.has(other) ? 0 : getMergeGain(one, other, imported)
    // The imports only count from here on, because looking them up for all pairs would take too long.
    if (gain < best.gain) {
      best.gain = gain
      pairs = pairs.filter(({ gain }) => gain > 0)
      continue
    }
    const merged: Chunk = { ids: [...one.ids, ...other.ids], pages: new Set([...one.pages, ...other.pages]), size: one.size + other.size }
    merged.ids.forEach(id => chunkById.set(id, merged))
    imported.forEach(chunk => merged.pages.forEach(page => chunk.pages.add(page)))
    const isUnmerged = (chunk: Chunk) => chunk !== one && chunk !== other
    chunks = chunks.filter(isUnmerged)
    pairs = [...pairs.filter(pair => isUnmerged(pair.one) && isUnmerged(pair.other)), ...getPairs(merged, chunks)]
    chunks.push(merged)
  }
  return chunks
}

/** Returns the length of a module's code, without the absolute paths in it. Otherwise chunks would depend on the folder. */
const getSize = (code: string) => code.replaceAll(normalizePath(process.cwd()), '').length

function assignChunks(getInfo: GetModuleInfo, ids: string[]) {
  function getReachable(from: string, seen = new Set<string>()) {
    if (!seen.has(from)) {
      seen.add(from)
      getInfo(from)!.importedIds.forEach(id => getReachable(id, seen))
    }
    return seen
  }
  // Includes the styles of all pages, because they are so small that separate files would only add requests.
  const startIds = new Set(ids.filter(id => getInfo(id)!.isEntry || id.endsWith('css')).flatMap(id => [...getReachable(id)]))

  const pagesById = new Map<string, string[]>()
  for (const page of ids.filter(id => getInfo(id)!.dynamicImporters.length))
    getReachable(page).forEach(id => pagesById.set(id, [...pagesById.get(id) ?? [], page]))

  const chunks = new Map<string, Chunk>()
  for (const [id, pages] of pagesById) {
    if (startIds.has(id))
      continue
    const chunk = chunks.get(pages.join()) ?? { ids: [], pages: new Set(pages), size: 0 }
    chunks.set(pages.join(), chunk)
    chunk.ids.push(id)
    chunk.size += getInfo(id)!.isIncluded ? getSize(getInfo(id)!.code!) : 0
  }
  return new Map([
    ...[...startIds].map(id => [id, 'start'] as const),
    ...mergeChunks([...chunks.values()], getInfo).flatMap(({ ids }, index) => ids.map(id => [id, `shared${index}`] as const)),
  ])
}

/**
 * On a slow network, a page loads faster with fewer files, but also with less unused code. So modules that are used
 * by the same pages go into one chunk, and chunks are merged as long as that saves time.
 */
export function sharedChunks(): Plugin {
  let chunkNames: Map<string, string>
  return {
    name: 'shared-chunks',
    outputOptions: options => ({
      ...options,
      manualChunks(id, { getModuleIds, getModuleInfo }) {
        // Sorted, because modules load in a different order each time.
        chunkNames ??= assignChunks(getModuleInfo, [...getModuleIds()].sort())
        return chunkNames.get(id)
      },
    }),
  }
}
