import type { GetModuleInfo } from 'rollup'
import type { Plugin } from 'vite'

/** What one more request costs a phone on a weak line: in its time so much source would have come. */
const request = 24_000

/** Where people arrive with nothing on the phone yet, and what they see there: each counts as much as a hundred other pages. */
const arrival = /pages\/(?:Login|Index)\.vue|ProductScanDetail\.vue/

/** Modules that go into one file, and the pages that load it. */
interface Pack { ids: string[], pages: Set<string>, size: number }

/** What all pages win when two packs become one: requests, less what they then load without need. */
function gainOf(one: Pack, other: Pack) {
  let gain = 0
  for (const page of new Set([...one.pages, ...other.pages])) {
    const won = !one.pages.has(page) ? -one.size : !other.pages.has(page) ? -other.size : request
    gain += arrival.test(page) ? won * 100 : won
  }
  return gain
}

function joinPacks(packs: Pack[], info: GetModuleInfo) {
  const packOf = new Map(packs.flatMap(pack => pack.ids.map(id => [id, pack] as const)))
  const neededBy = (pack: Pack) => pack.ids.flatMap(id => info(id)!.importedIds).flatMap(id => packOf.get(id) ?? [])

  /** Whether one pack needs the other by way of a third: joined, they and the third would wait for each other. */
  function isDetour(from: Pack, to: Pack) {
    const between = new Set(neededBy(from).filter(pack => pack !== from && pack !== to))
    for (const pack of between)
      neededBy(pack).forEach(next => between.add(next))
    return between.has(to)
  }

  const pairsWith = (one: Pack, others: Pack[]) => others.map(other => ({ one, other, gain: gainOf(one, other) })).filter(({ gain }) => gain > 0)
  let pairs = packs.flatMap((pack, index) => pairsWith(pack, packs.slice(index + 1)))
  while (pairs.length) {
    const best = pairs.reduce((best, pair) => pair.gain > best.gain ? pair : best)
    const { one, other } = best
    if (isDetour(one, other) || isDetour(other, one)) {
      pairs = pairs.filter(pair => pair !== best)
      continue
    }
    const both: Pack = { ids: [...one.ids, ...other.ids], pages: new Set([...one.pages, ...other.pages]), size: one.size + other.size }
    both.ids.forEach(id => packOf.set(id, both))
    const isLeft = (pack: Pack) => pack !== one && pack !== other
    packs = packs.filter(isLeft)
    pairs = [...pairs.filter(pair => isLeft(pair.one) && isLeft(pair.other)), ...pairsWith(both, packs)]
    packs.push(both)
  }
  return packs
}

function findFiles(info: GetModuleInfo, ids: string[]) {
  function reach(from: string, seen = new Set<string>()) {
    if (!seen.has(from)) {
      seen.add(from)
      info(from)!.importedIds.forEach(id => reach(id, seen))
    }
    return seen
  }
  // All styles that pages have of their own are smaller than the requests for them.
  const start = new Set(ids.filter(id => info(id)!.isEntry || id.endsWith('css')).flatMap(id => [...reach(id)]))

  const pagesOf = new Map<string, string[]>()
  for (const page of ids.filter(id => info(id)!.dynamicImporters.length))
    reach(page).forEach(id => pagesOf.set(id, [...pagesOf.get(id) ?? [], page]))

  const packs = new Map<string, Pack>()
  for (const [id, pages] of pagesOf) {
    if (start.has(id))
      continue
    const pack = packs.get(pages.join()) ?? { ids: [], pages: new Set(pages), size: 0 }
    packs.set(pages.join(), pack)
    pack.ids.push(id)
    pack.size += info(id)!.isIncluded ? info(id)!.code!.length : 0
  }
  return new Map([
    ...[...start].map(id => [id, 'start'] as const),
    ...joinPacks([...packs.values()], info).flatMap(({ ids }, index) => ids.map(id => [id, `shared${index}`] as const)),
  ])
}

/**
 * A phone on a weak line pays for each file that a page loads, and for what comes in it without need. So modules that
 * the same pages need lie in one file, and two such files become one for as long as the pages win by it.
 */
export function sharedFiles(): Plugin {
  let fileOf: Map<string, string>
  return {
    name: 'shared-files',
    outputOptions: options => ({
      ...options,
      manualChunks(id, { getModuleIds, getModuleInfo }) {
        fileOf ??= findFiles(getModuleInfo, [...getModuleIds()])
        return fileOf.get(id)
      },
    }),
  }
}
