import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePagedList } from './usePagedList'

interface Row { id: number }

/** Creates a list for a fake backend with `size` records and a response time of 50 ms. */
function createList(size = 12) {
  const backend = {
    records: Array.from({ length: size }, (_, i): Row => ({ id: i + 1 })),
    delay: 50,
    isBroken: false,
    /** Page number, keyword and tab of each request. The tab "all" is left out. */
    requests: [] as string[],
    /** Returns page 1 for every page number. */
    repeatsFirstPage: false,
    /** Maximum number of rows per response. */
    maxRows: Infinity,
  }
  const filters = { keyword: '', tab: 'all' }
  const scope = effectScope()
  const list = scope.run(() => usePagedList({
    condition: page => ({ ...page, ...filters }),
    fetch: async (params) => {
      const { pageNo, pageSize, keyword, tab } = params
      // Real requests also modify their parameters.
      Object.assign(params, { sign: pageNo })
      backend.requests.push([pageNo, keyword, tab].filter(part => part && part !== 'all').join(' '))
      const { isBroken, delay } = backend
      await new Promise(resolve => setTimeout(resolve, delay))
      if (isBroken)
        throw new Error('broken')
      const found = backend.records.filter(({ id }) => String(id).includes(keyword))
      const start = backend.repeatsFirstPage ? 0 : (pageNo - 1) * pageSize
      return { data: found.slice(start, start + Math.min(pageSize, backend.maxRows)), count: found.length }
    },
  }))!
  return { list, backend, filters, scope, ids: () => list.rows.map(({ id }) => id).join(' ') }
}

const wait = (time: number) => vi.advanceTimersByTimeAsync(time)

beforeEach(() => { vi.useFakeTimers({ now: 1_000_000 }) })
afterEach(() => { vi.useRealTimers() })

describe('loading pages', () => {
  it('loads one page after another until the last', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    expect(list.loading.value).toBe(true)
    for (const shown of ['1 2 3 4 5', '1 2 3 4 5 6 7 8 9 10', '1 2 3 4 5 6 7 8 9 10 11 12']) {
      await wait(50)
      expect(ids()).toBe(shown)
      list.next()
      list.next()
    }
    expect([list.finish.value, list.loading.value, list.count.value]).toEqual([true, false, 12])
    expect(backend.requests).toEqual(['1', '2', '3'])
  })

  it('finishes after an empty response', async () => {
    const { list } = createList(0)
    list.refresh()
    await wait(50)
    expect([list.finish.value, list.loading.value]).toEqual([true, false])
  })

  it('stops loading after a failure, and retries the failed page', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    await wait(50)
    backend.isBroken = true
    list.next()
    await wait(50)
    expect([list.failed.value, list.loading.value, ids()]).toEqual([true, false, '1 2 3 4 5'])
    backend.isBroken = false
    list.next()
    expect(list.failed.value).toBe(false)
    await wait(50)
    expect(ids()).toBe('1 2 3 4 5 6 7 8 9 10')
    expect(backend.requests).toEqual(['1', '2', '2'])
  })

  it('neither skips nor repeats rows when records are added and deleted', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    await wait(50)
    backend.records.splice(1, 1)
    list.rows.splice(1, 1)
    expect(list.count.value).toBe(11)
    list.next()
    await wait(50)
    expect(ids()).toBe('1 3 4 5 6')
    backend.records.unshift({ id: 99 })
    while (!list.finish.value) {
      list.next()
      await wait(50)
    }
    expect(ids()).toBe('1 3 4 5 6 7 8 9 10 11 12')
  })

  it('skips no rows when more than one page of rows is deleted', async () => {
    const { list, backend, ids } = createList(14)
    list.refresh()
    await wait(50)
    list.next()
    await wait(50)
    for (const rows of [backend.records, list.rows])
      rows.splice(2, 6)
    while (!list.finish.value) {
      list.next()
      await wait(50)
    }
    expect(ids()).toBe('1 2 9 10 11 12 13 14')
  })

  it('skips no rows when other users delete some, or when the user deletes one while a page loads', async () => {
    const { list, backend, ids } = createList(14)
    list.refresh()
    await wait(50)
    backend.records.splice(1, 2)
    list.next()
    await wait(100)
    expect(ids()).toBe('1 2 3 4 5 6 7')
    list.next()
    for (const rows of [backend.records, list.rows])
      rows.shift()
    while (!list.finish.value) {
      await wait(100)
      list.next()
    }
    expect(ids()).toBe('2 3 4 5 6 7 8 9 10 11 12 13 14')
  })

  it('loads another page if a page only has rows that are already in the list', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    await wait(50)
    backend.records.unshift(...[91, 92, 93, 94, 95].map(id => ({ id })))
    list.next()
    await wait(100)
    expect([ids(), list.loading.value]).toEqual(['1 2 3 4 5 6 7 8 9 10', false])
  })

  it('finishes if the backend repeats the same page', async () => {
    const { list, backend } = createList()
    backend.repeatsFirstPage = true
    list.refresh()
    await wait(50)
    list.next()
    await wait(500)
    expect([list.finish.value, list.loading.value, backend.requests]).toEqual([true, false, ['1', '2', '3']])
  })
})

it('refetches all rows in place with one request, while further pages load', async () => {
  const { list, backend, ids } = createList(14)
  list.refresh()
  await wait(50)
  list.next()
  await wait(50)
  backend.records.splice(0, 3, { id: 97 }, { id: 98 }, { id: 99 })
  backend.delay = 200
  list.refetch()
  expect(ids()).toBe('1 2 3 4 5 6 7 8 9 10')
  backend.delay = 50
  list.next()
  await wait(200)
  expect([ids(), list.count.value, list.finish.value]).toEqual(['97 98 99 4 5 6 7 8 9 10 11 12 13 14', 14, true])
  expect(backend.requests).toEqual(['1', '2', '1', '3'])

  backend.isBroken = true
  list.refetch()
  await wait(50)
  expect([list.rows.length, list.failed.value]).toEqual([14, false])

  backend.isBroken = false
  list.refetch()
  list.search()
  await wait(100)
  expect(ids()).toBe('')
})

it('loads the missing rows later if a refetch returns fewer than requested', async () => {
  const { list, backend, ids } = createList()
  backend.maxRows = 7
  list.refresh()
  await wait(50)
  list.next()
  await wait(50)
  list.refetch()
  await wait(50)
  expect(ids()).toBe('1 2 3 4 5 6 7')
  for (let page = 0; page < 2; page++) {
    list.next()
    await wait(50)
  }
  expect([ids(), list.finish.value]).toEqual(['1 2 3 4 5 6 7 8 9 10 11 12', true])
})

describe('changing parameters', () => {
  it('ignores responses to outdated requests', async () => {
    const { list, backend, filters, ids } = createList(30)
    backend.delay = 3000
    list.refresh()
    await wait(600)
    backend.delay = 50
    filters.keyword = '2'
    list.refresh()
    await wait(50)
    expect(ids()).toBe('2 12 20 21 22')
    await wait(5000)
    expect(ids()).toBe('2 12 20 21 22')
    expect(list.count.value).toBe(12)
  })

  it('ignores errors of outdated requests', async () => {
    const { list, backend, filters } = createList()
    Object.assign(backend, { isBroken: true, delay: 1000 })
    list.refresh()
    await wait(600)
    Object.assign(backend, { isBroken: false, delay: 2000 })
    filters.tab = 'mine'
    list.refresh()
    await wait(600)
    expect([list.failed.value, list.loading.value]).toEqual([false, true])
  })

  it.each<[string, (setup: ReturnType<typeof createList>) => unknown, string[]]>([
    ['sends one request for repeated refreshes', ({ list }) => list.refresh(), ['1']],
    ['waits for the last of several quick changes', ({ list, filters }) => {
      for (const tab of ['a', 'b', 'c']) {
        filters.tab = tab
        list.refresh()
      }
    }, ['1', '1 c']],
    ['reloads after a change is reverted, because the response was dropped', ({ list, filters }) => {
      filters.tab = 'a'
      list.refresh()
      filters.tab = 'all'
      list.refresh()
    }, ['1', '1']],
    ['sends one request while the user is typing', async ({ list, filters }) => {
      for (const keyword of ['1', '12', '1']) {
        filters.keyword = keyword
        list.search()
        await wait(300)
      }
    }, ['1', '1 1']],
    ['sends one request for a search and a tab change', async ({ list, filters }) => {
      await wait(1000)
      filters.keyword = '1'
      list.search()
      await wait(100)
      filters.tab = 'a'
      list.refresh()
    }, ['1', '1 1 a']],
  ])('%s', async (_, change, params) => {
    const setup = createList()
    setup.list.refresh()
    await change(setup)
    await wait(2000)
    expect(setup.backend.requests).toEqual(params)
    expect(setup.list.loading.value).toBe(false)
  })

  it('uses new parameters only when the list reloads from page 1', async () => {
    const { list, backend, filters } = createList()
    list.refresh()
    await wait(50)
    filters.keyword = '1'
    list.next()
    await wait(50)
    list.refetch()
    await wait(500)
    backend.isBroken = true
    list.pull()
    await wait(50)
    filters.keyword = '12'
    list.next()
    expect(backend.requests).toEqual(['1', '2', '1', '1 1', '1 12'])
  })

  it('doesn\'t ignore a refresh right after a failure', async () => {
    const { list, backend, ids } = createList(3)
    backend.isBroken = true
    list.refresh()
    await wait(60)
    backend.isBroken = false
    list.refresh()
    await wait(500)
    expect(ids()).toBe('1 2 3')
  })

  it('clears the rows while a search is pending, and loads no further pages', async () => {
    const { list, backend, ids, filters } = createList()
    list.refresh()
    await wait(50)
    filters.keyword = '1'
    list.search()
    list.next()
    expect([ids(), list.loading.value, backend.requests.length]).toEqual(['', true, 1])
    await wait(600)
    expect(ids()).toBe('1 10 11 12')
  })

  it('sends nothing after the page is closed', async () => {
    const { list, backend, scope } = createList()
    list.search()
    scope.stop()
    await wait(1000)
    expect(backend.requests).toEqual([])
  })
})

it('closes the pull-to-refresh indicator even if the refresh was ignored', async () => {
  const { list } = createList()
  list.refresh()
  await wait(100)
  const pulling = list.pull()
  expect(list.pulled.value).toBe(true)
  await pulling
  expect(list.pulled.value).toBe(false)
  await wait(1000)
  list.pull()
  await wait(10)
  expect(list.pulled.value).toBe(true)
  await wait(50)
  expect(list.pulled.value).toBe(false)
})
