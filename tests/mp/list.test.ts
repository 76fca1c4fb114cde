import { expect, it, vi } from 'vitest'
import { openPage, tap } from './simulate'

it('a list asks through the page\'s functions, draws its rows in the page\'s slot and hears taps inside them', async () => {
  const rows = ['昆山瑞诚', '苏州工坊'].map((name, at) => ({ id: at + 7, name, code: `KH${at + 7}`, tag_ids: [1], tag_names: '老客户' }))
  const asked: object[] = []
  const navigateTo = vi.fn()
  const page = openPage('packageCRM/customer/List', {
    navigateTo,
    request({ url, data: question, success }: any) {
      const isList = url.endsWith('/customer/list')
      if (isList)
        asked.push(question)
      success({ statusCode: 200, data: { success: true, data: isList ? rows : [], count: rows.length } })
    },
  })

  await vi.waitFor(() => expect(page.dom.textContent).toMatch(/共\s2\s条数据.*昆山瑞诚.*老客户.*KH7.*苏州工坊.*KH8.*没有更多了/s), 3000)

  expect(asked).toEqual([expect.objectContaining({ pageNo: 1, pageSize: 5, del: 2 })])

  tap(page, '苏州工坊')
  await vi.waitFor(() => expect(navigateTo).toHaveBeenCalledWith(expect.objectContaining({ url: expect.stringContaining('/packageCRM/customer/Detail?id=8') })))
})
