import { expect, it, vi } from 'vitest'
import { finishDrawing, openPage, tap, touch } from './simulate'

const eventChannel = { emit() {}, on() {} }
const navigateTo = vi.fn(({ success, complete }) => {
  success?.({ eventChannel })
  complete?.({})
})

it('a list loads its rows with the page\'s function, renders them in the page\'s slot, and handles taps on them', async () => {
  const rows = ['昆山瑞诚', '苏州工坊']
    .map((name, index) => ({ id: index + 7, name, code: `KH${index + 7}`, tag_ids: [1], tag_names: '老客户' }))
  const requests: object[] = []
  const page = openPage('packageCRM/customer/List', {
    navigateTo,
    request({ url, data: params, success }: any) {
      const isList = url.endsWith('/customer/list')
      if (isList)
        requests.push(params)
      success({ statusCode: 200, data: { success: true, data: isList ? rows : [], count: rows.length } })
    },
  })

  await vi.waitFor(() => expect(page.dom.textContent).toMatch(/共\s2\s条数据.*昆山瑞诚.*老客户.*KH7.*苏州工坊.*KH8.*没有更多了/s), 3000)

  expect(requests).toEqual([expect.objectContaining({ pageNo: 1, pageSize: 5, del: 2 })])

  tap(page, '苏州工坊')
  await vi.waitFor(() => expect(navigateTo)
    .toHaveBeenCalledWith(expect.objectContaining({ url: expect.stringContaining('/packageCRM/customer/Detail?id=8') })))
})

it('a list whose first page fills the screen doesn\'t load more by itself', async () => {
  const rows = Array.from({ length: 20 }, (_, index) => ({ id: index + 1, name: `工坊${index + 1}号` }))
  const requests: number[] = []
  let areRowsRendered = false
  const page = openPage('packageCRM/customer/List', {
    request({ url, data: { pageNo }, success }: any) {
      const isList = url.endsWith('/customer/list')
      if (isList)
        requests.push(pageNo)
      success({ statusCode: 200, data: { success: true, data: isList ? rows.slice(pageNo * 5 - 5, pageNo * 5) : [], count: rows.length } })
    },
    createIntersectionObserver: () => ({
      relativeToViewport() { return this },
      observe(_: string, notify: (entry: object) => void) {
        areRowsRendered = page.dom.textContent.includes('工坊5号')
        // The rows push the end of the list out of view.
        notify({ intersectionRatio: areRowsRendered ? 0 : 1, boundingClientRect: { top: 0, bottom: 60 } })
      },
      disconnect() {},
    }),
  })
  await vi.waitFor(() => expect(areRowsRendered).toBe(true), 3000)
  expect(requests).toEqual([1])
  page.detach()
})

/**
 * Simulates which parts of a long list are visible. Each component replaces its observer from time to time, so only the
 * last one counts.
 */
function simulateVisibility() {
  type Observers = Map<{ index: number }, (entry: object) => void>
  const observers: Record<string, Observers> = { '.list-foot': new Map(), '.row-group': new Map() }
  return {
    createIntersectionObserver: (component: { $vm: { index: number } }) => ({
      relativeToViewport() { return this },
      observe(selector: string, notify: (entry: object) => void) {
        // WeChat silently ignores copies of a component.
        if (Object.getPrototypeOf(component) !== Object.prototype)
          observers[selector].set(component.$vm, notify)
      },
      disconnect() {},
    }),
    getGroups: () => [...observers['.row-group']].sort(([a], [b]) => a.index - b.index).map(([, notify]) => notify),
    getFoot: () => [...observers['.list-foot'].values()][0],
    setVisible: (notify: (entry: object) => void, isVisible: boolean) =>
      notify({ intersectionRatio: isVisible ? 1 : 0, boundingClientRect: { top: 0, bottom: 3000 } }),
  }
}

it('a long list only renders rows near the viewport, and handles taps on rows that are rendered again', async () => {
  const rows = Array.from({ length: 40 }, (_, index) => ({ id: index + 1, name: `工坊${index + 1}号` }))
  const { createIntersectionObserver, getGroups, getFoot, setVisible } = simulateVisibility()
  const page = openPage('packageCRM/customer/List', {
    navigateTo,
    request({ url, data: { pageNo }, success }: any) {
      const data = url.endsWith('/customer/list') ? rows.slice(pageNo * 5 - 5, pageNo * 5) : []
      success({ statusCode: 200, data: { success: true, data, count: rows.length } })
    },
    createIntersectionObserver,
  })
  const getRowNumbers = () => page.dom.textContent!.match(/工坊\d+号/g)?.map((name: string) => Number.parseInt(name.slice(2)))

  for (let pageCount = 1; pageCount <= 8; pageCount++) {
    await vi.waitFor(() => {
      finishDrawing(page)
      expect(getRowNumbers()).toContain(pageCount * 5)
    }, 3000)
    getGroups().forEach((notify, index) => setVisible(notify, index === pageCount - 1))
    await vi.waitFor(() => setVisible(getFoot(), true), 3000)
  }
  await vi.waitFor(() => {
    getGroups().forEach((notify, index) => setVisible(notify, index === 7))
    expect(getRowNumbers()).toEqual(rows.slice(30).map(({ id }) => id))
  }, 3000)

  // A group without rows needs a fixed height, otherwise the list would jump.
  const firstGroup = page.dom.querySelector('[class*=row-group]')!
  let hasCollapsed = false
  new MutationObserver(() => {
    hasCollapsed ||= !firstGroup.textContent!.trim() && !firstGroup.getAttribute('style')?.includes('height')
  }).observe(firstGroup, { attributes: true, childList: true, subtree: true })
  setVisible(getGroups()[7], false)
  setVisible(getGroups()[0], true)
  await vi.waitFor(() => expect(getRowNumbers()).toEqual(rows.slice(0, 10).map(({ id }) => id)), 3000)
  expect(hasCollapsed).toBe(false)
  tap(page, '工坊7号')
  await vi.waitFor(() => expect(navigateTo)
    .toHaveBeenCalledWith(expect.objectContaining({ url: expect.stringContaining('/packageCRM/customer/Detail?id=7') })))
  page.detach()
})

it('a record that the user has expanded is still expanded after it was scrolled out of view', async () => {
  const ext_data = ['油位', '皮带', '声音'].map(label => ({ label }))
  const rows = Array.from({ length: 20 }, (_, index) => ({ id: index + 1, created_at: `第${index + 1}天`, ext_data }))
  const { createIntersectionObserver, getGroups, getFoot, setVisible } = simulateVisibility()
  const page = openPage('packagePlanDevice/inspectionPlan/Detail', {
    request({ url, success }: any) {
      const data = url.endsWith('/inspection_plan/detail') ? { id: 1, type: 1 } : url.endsWith('/field/list') ? [] : rows
      success({ statusCode: 200, data: { success: true, data } })
    },
    createIntersectionObserver,
  })
  const waitForText = (text: string) => vi.waitFor(() => {
    finishDrawing(page)
    expect(page.dom.textContent).toContain(text)
  }, 3000)
  page.instance.onLoad({ id: '1', tab_name: 'inspection_task' })
  await waitForText('第10天')
  touch(page.dom.querySelector('[class*=check-record-card] > wx-image')!)
  await waitForText('声音')

  await vi.waitFor(() => setVisible(getFoot(), true), 3000)
  await waitForText('第20天')
  await vi.waitFor(() => {
    getGroups().forEach((notify, index) => setVisible(notify, index === 3))
    expect(page.dom.textContent).not.toContain('第1天')
  }, 3000)
  setVisible(getGroups()[3], false)
  setVisible(getGroups()[0], true)
  await waitForText('第1天')
  expect(page.dom.textContent).toContain('声音')
})
