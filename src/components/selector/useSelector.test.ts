import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { InitialState, SelectorOptions } from './selectorTypes'
import { useSelector } from './useSelector'

interface TestRecord { id: number, name: string, del?: number }

let pages: object[]
let sendInitialState: (initialState: InitialState) => void
const [emit, navigateBack] = [vi.fn(), vi.fn()]

vi.mock('@dcloudio/uni-app', () => ({ onLoad: (run: () => void) => run() }))
vi.mock('@/behaviors/pageChannel', () => ({
  useInitialState: (_: string, run: typeof sendInitialState) => {
    sendInitialState = run
    return { emit }
  },
}))

const scope = effectScope()
const wait = (time: number) => vi.advanceTimersByTimeAsync(time)

/** Opens a selector with 30 records. Responses take 50 ms. */
function open(
  initialState: InitialState,
  isDeleted: (id: number) => boolean = () => false,
  options: Partial<SelectorOptions<TestRecord>> = {},
) {
  const records = Array.from(
    { length: 30 },
    (_, index): TestRecord => ({ id: index + 1, name: `n${index + 1}`, del: isDeleted(index + 1) ? 1 : 2 }),
  )
  async function find({ keyword = '', pageNo, pageSize }: any) {
    await new Promise(resolve => setTimeout(resolve, 50))
    const found = records.filter(({ name }) => name.includes(keyword))
    return { data: found.slice((pageNo - 1) * pageSize, pageNo * pageSize), count: found.length }
  }
  const selector = scope.run(() => useSelector<TestRecord>({
    source: () => ({ find, kind: 'paged' }),
    textOf: ({ name }) => name,
    getMultiResult: selection => selection,
    ...options,
  }))!
  sendInitialState(initialState)
  return selector
}

const ids = (rows: TestRecord[]) => rows.map(({ id }) => id)

beforeEach(() => {
  vi.useFakeTimers()
  pages = [{}, {}]
  vi.stubGlobal('getCurrentPages', () => pages)
  emit.mockReset()
  Object.assign(uni, { navigateBack: navigateBack.mockReset() })
})
afterEach(() => { vi.useRealTimers() })

it('keeps the selection while the user searches, with the texts and records from the opener and the list', async () => {
  const selector = open({ isMulti: true, value: ['2', 5, 30], valueStr: '二,五', resultItems: [{ id: 5, name: 'mine' }] })
  await wait(100)
  selector.onTap(selector.rows[0])
  selector.onSearch('n29')
  await wait(600)
  selector.onTap(selector.rows[0])
  await selector.onSubmit()
  const [, { value, valueStr, rows, foundRows }] = emit.mock.lastCall!
  expect([value, valueStr]).toEqual([[2, 5, 30, 1, 29], ['二', '五', undefined, 'n1', 'n29']])
  expect(rows.map(({ name }: TestRecord) => name)).toEqual(['mine', 'n1', 'n29'])
  expect(foundRows.map(({ name }: TestRecord) => name)).toEqual(['n2', 'mine', 'n1', 'n29'])
})

it('loads further pages until the visible rows fill the screen, or until the end if all rows are deleted', async () => {
  const selector = open({}, id => id < 21)
  await wait(200)
  expect([ids(selector.rows), selector.finish]).toEqual([[21, 22, 23, 24, 25, 26, 27, 28, 29, 30], true])
  const onlyDeleted = open({}, () => true)
  await wait(200)
  expect([onlyDeleted.rows, onlyDeleted.finish]).toEqual([[], true])
  const withDeleted = open({ isInDel: true }, () => true)
  await wait(200)
  expect(ids(withDeleted.rows)).toHaveLength(10)
})

it('loads further pages if the responses contain no total', async () => {
  const find = async ({ pageNo }: any) => ({ data: pageNo > 2 ? [] : Array.from({ length: 10 }, (_, index) => ({ id: pageNo * 10 + index, name: '' })) })
  const selector = open({}, undefined, { source: () => ({ find, kind: 'paged' }) })
  for (let page = 1; page <= 3; page++) {
    await wait(0)
    expect([selector.rows.length, selector.finish]).toEqual([Math.min(page, 2) * 10, page === 3])
    selector.next()
  }
})

it('sends one request to a source that returns all rows, and shows them page by page', async () => {
  const find = vi.fn(async () => ({ data: Array.from({ length: 25 }, (_, index) => ({ id: index + 1, name: '' })) }))
  const selector = open({}, undefined, { source: () => ({ find, kind: 'unpaged' }) })
  await wait(0)
  expect(selector.rows).toHaveLength(10)
  selector.next()
  await wait(0)
  selector.next()
  await wait(0)
  expect([selector.rows.length, selector.finish, find.mock.calls.length]).toEqual([25, true, 1])
})

it('only sends one result, and closes no other page if the user has already left the selector', async () => {
  const save = () => new Promise<object>(resolve => setTimeout(() => resolve({ saved: true }), 1000))
  const selector = open({ isMulti: true }, undefined, { getMultiResult: save })
  selector.onSubmit()
  pages.pop()
  await wait(1500)
  expect([emit.mock.calls, navigateBack.mock.calls]).toEqual([[['changeBack', { saved: true }]], []])

  pages.push({})
  const single = open({}, undefined, { tapDebounce: 500 })
  await wait(100)
  single.onTap(single.rows[0])
  single.onTap(single.rows[1])
  await wait(600)
  single.onTap(single.rows[2])
  await wait(600)
  expect(emit.mock.calls.slice(1)).toEqual([['changeBack', { value: 2, valueStr: 'n2', item: single.rows[1] }]])
  expect(navigateBack).toHaveBeenCalledTimes(1)
})

it('with `discardOnDeselect`, replaces the opener\'s record and text if the user selects a row again, and adds and clears rows in bulk', async () => {
  const selector = open(
    { isMulti: true, value: [1, 2], valueStr: ['一', '二'], resultItems: [{ id: 1, name: 'mine' }] },
    undefined,
    { discardOnDeselect: true },
  )
  await wait(100)
  selector.onTap(selector.rows[0])
  await wait(400)
  selector.onTap(selector.rows[0])
  selector.add(selector.rows.slice(0, 3))
  await selector.onSubmit()
  const [, { value, valueStr, rows }] = emit.mock.lastCall!
  expect([value, valueStr, rows.map(({ name }: TestRecord) => name)]).toEqual([[2, 1, 3], ['二', 'n1', 'n3'], ['n2', 'n1', 'n3']])
  selector.clear()
  expect(selector.count).toBe(0)
})
