import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePagedList } from './usePagedList'

interface Row { id: number }

/** A list over a backend of `size` records whose answers take 50 ms unless a test says otherwise. */
function createList(size = 12) {
  const backend = {
    records: Array.from({ length: size }, (_, i): Row => ({ id: i + 1 })),
    delay: 50,
    broken: false,
    asked: [] as string[],
    /** Answers page 1, whichever is asked for. */
    isStuck: false,
  }
  const question = { keyword: '', tab: 'all' }
  const scope = effectScope()
  const list = scope.run(() => usePagedList({
    condition: page => ({ ...page, ...question }),
    fetch: async (asked) => {
      const { pageNo, pageSize, keyword, tab } = asked
      // Requests write into what they are given.
      Object.assign(asked, { sign: pageNo })
      backend.asked.push([pageNo, keyword, tab].filter(part => part && part !== 'all').join(' '))
      const { broken, delay } = backend
      await new Promise(resolve => setTimeout(resolve, delay))
      if (broken)
        throw new Error('broken')
      const found = backend.records.filter(({ id }) => String(id).includes(keyword))
      const start = backend.isStuck ? 0 : (pageNo - 1) * pageSize
      return { data: found.slice(start, start + pageSize), count: found.length }
    },
  }))!
  return { list, backend, question, scope, ids: () => list.rows.map(({ id }) => id).join(' ') }
}

const after = (time: number) => vi.advanceTimersByTimeAsync(time)

beforeEach(() => { vi.useFakeTimers({ now: 1_000_000 }) })
afterEach(() => { vi.useRealTimers() })

describe('pages', () => {
  it('follow one another to the end', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    expect(list.loading.value).toBe(true)
    for (const shown of ['1 2 3 4 5', '1 2 3 4 5 6 7 8 9 10', '1 2 3 4 5 6 7 8 9 10 11 12']) {
      await after(50)
      expect(ids()).toBe(shown)
      list.next()
      list.next()
    }
    expect([list.finish.value, list.loading.value, list.count.value]).toEqual([true, false, 12])
    expect(backend.asked).toEqual(['1', '2', '3'])
  })

  it('end with the first empty answer', async () => {
    const { list } = createList(0)
    list.refresh()
    await after(50)
    expect([list.finish.value, list.loading.value]).toEqual([true, false])
  })

  it('that fail are asked for again, and the indicators end', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    await after(50)
    backend.broken = true
    list.next()
    await after(50)
    expect([list.failed.value, list.loading.value, ids()]).toEqual([true, false, '1 2 3 4 5'])
    backend.broken = false
    list.next()
    expect(list.failed.value).toBe(false)
    await after(50)
    expect(ids()).toBe('1 2 3 4 5 6 7 8 9 10')
    expect(backend.asked).toEqual(['1', '2', '2'])
  })

  it('lose no row and show none twice when records come and go meanwhile', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    await after(50)
    backend.records.splice(1, 1)
    list.rows.splice(1, 1)
    expect(list.count.value).toBe(11)
    list.next()
    await after(50)
    expect(ids()).toBe('1 3 4 5 6')
    backend.records.unshift({ id: 99 })
    while (!list.finish.value) {
      list.next()
      await after(50)
    }
    expect(ids()).toBe('1 3 4 5 6 7 8 9 10 11 12')
  })

  it('lose no row when more are deleted than one of them holds', async () => {
    const { list, backend, ids } = createList(14)
    list.refresh()
    await after(50)
    list.next()
    await after(50)
    for (const rows of [backend.records, list.rows])
      rows.splice(2, 6)
    while (!list.finish.value) {
      list.next()
      await after(50)
    }
    expect(ids()).toBe('1 2 9 10 11 12 13 14')
  })

  it('that bring only known rows are followed by the next one', async () => {
    const { list, backend, ids } = createList()
    list.refresh()
    await after(50)
    backend.records.unshift(...[91, 92, 93, 94, 95].map(id => ({ id })))
    list.next()
    await after(100)
    expect([ids(), list.loading.value]).toEqual(['1 2 3 4 5 6 7 8 9 10', false])
  })

  it('that repeat themselves for ever end the list', async () => {
    const { list, backend } = createList()
    backend.isStuck = true
    list.refresh()
    await after(50)
    list.next()
    await after(500)
    expect([list.finish.value, list.loading.value, backend.asked]).toEqual([true, false, ['1', '2', '3']])
  })
})

it('renews its rows where they stand, with one question, while further pages come', async () => {
  const { list, backend, ids } = createList(14)
  list.refresh()
  await after(50)
  list.next()
  await after(50)
  backend.records.splice(0, 3, { id: 99 })
  backend.delay = 200
  list.renew()
  expect(ids()).toBe('1 2 3 4 5 6 7 8 9 10')
  backend.delay = 50
  list.next()
  await after(200)
  expect([ids(), list.count.value, list.finish.value]).toEqual(['99 4 5 6 7 8 9 10 11 12 13 14', 12, true])
  expect(backend.asked).toEqual(['1', '2', '1', '3'])

  backend.broken = true
  list.renew()
  await after(50)
  expect([list.rows.length, list.failed.value]).toEqual([12, false])

  backend.broken = false
  list.renew()
  list.search()
  await after(100)
  expect(ids()).toBe('')
})

describe('questions', () => {
  it('drop the answers to earlier ones', async () => {
    const { list, backend, question, ids } = createList(30)
    backend.delay = 3000
    list.refresh()
    await after(600)
    backend.delay = 50
    question.keyword = '2'
    list.refresh()
    await after(50)
    expect(ids()).toBe('2 12 20 21 22')
    await after(5000)
    expect(ids()).toBe('2 12 20 21 22')
    expect(list.count.value).toBe(12)
  })

  it('that fail late do not disturb the current one', async () => {
    const { list, backend, question } = createList()
    Object.assign(backend, { broken: true, delay: 1000 })
    list.refresh()
    await after(600)
    Object.assign(backend, { broken: false, delay: 2000 })
    question.tab = 'mine'
    list.refresh()
    await after(600)
    expect([list.failed.value, list.loading.value]).toEqual([false, true])
  })

  it.each<[string, (made: ReturnType<typeof createList>) => unknown, string[]]>([
    ['repeated at once are one', ({ list }) => list.refresh(), ['1']],
    ['changed at once wait for the last change', ({ list, question }) => {
      for (const tab of ['a', 'b', 'c']) {
        question.tab = tab
        list.refresh()
      }
    }, ['1', '1 c']],
    ['changed back are asked again, as their answer was dropped', ({ list, question }) => {
      question.tab = 'a'
      list.refresh()
      question.tab = 'all'
      list.refresh()
    }, ['1', '1']],
    ['of a burst of searches are one', async ({ list, question }) => {
      for (const keyword of ['1', '12', '1']) {
        question.keyword = keyword
        list.search()
        await after(300)
      }
    }, ['1', '1 1']],
    ['searched for while the tab changes are one', async ({ list, question }) => {
      await after(1000)
      question.keyword = '1'
      list.search()
      await after(100)
      question.tab = 'a'
      list.refresh()
    }, ['1', '1 1 a']],
  ])('%s', async (_, change, asked) => {
    const made = createList()
    made.list.refresh()
    await change(made)
    await after(2000)
    expect(made.backend.asked).toEqual(asked)
    expect(made.list.loading.value).toBe(false)
  })

  it('that are still being typed wait until the list begins anew', async () => {
    const { list, backend, question } = createList()
    list.refresh()
    await after(50)
    question.keyword = '1'
    list.next()
    await after(50)
    list.renew()
    await after(500)
    backend.broken = true
    list.pull()
    await after(50)
    question.keyword = '12'
    list.next()
    expect(backend.asked).toEqual(['1', '2', '1', '1 1', '1 12'])
  })

  it('that have failed may be repeated at once', async () => {
    const { list, backend, ids } = createList(3)
    backend.broken = true
    list.refresh()
    await after(60)
    backend.broken = false
    list.refresh()
    await after(500)
    expect(ids()).toBe('1 2 3')
  })

  it('show no rows of the last one while the new one waits, and no page of it follows', async () => {
    const { list, backend, ids, question } = createList()
    list.refresh()
    await after(50)
    question.keyword = '1'
    list.search()
    list.next()
    expect([ids(), list.loading.value, backend.asked.length]).toEqual(['', true, 1])
    await after(600)
    expect(ids()).toBe('1 10 11 12')
  })

  it('are not asked once the page has gone', async () => {
    const { list, backend, scope } = createList()
    list.search()
    scope.stop()
    await after(1000)
    expect(backend.asked).toEqual([])
  })
})

it('closes the pulled indicator even when the repeat was dropped', async () => {
  const { list } = createList()
  list.refresh()
  await after(100)
  const pulling = list.pull()
  expect(list.pulled.value).toBe(true)
  await pulling
  expect(list.pulled.value).toBe(false)
  await after(1000)
  list.pull()
  await after(10)
  expect(list.pulled.value).toBe(true)
  await after(50)
  expect(list.pulled.value).toBe(false)
})
