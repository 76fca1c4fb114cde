import { expect, it, vi } from 'vitest'
import { drawnWith, openPage, tap, type } from './simulate'

const responses: Record<string, unknown> = {
  '/field/list': [{ id: 1, name: 'e___1', label: '铭牌编号', type: 'text_ipt', module: 'gallery', must_fill: 1 }],
  '/gallery/detail': { id: 7, name: '主轴大修', money: '5', fieldValueList: [] },
  '/feedback/field': [],
}
/** Positions of the form's scroll area and of a card without fields, which has been scrolled out of view. */
const positions: Record<string, object> = { '.edit-fields': { top: 100, scrollTop: 500 }, '.card-head': { top: 40 } }
const requestSpy = vi.fn()
const showToast = vi.fn()
/** Shared by all tests, because the app copies these functions when it starts. */
const wxFunctions = {
  showToast,
  request({ url, data, success }: any) {
    const path = `/${url.split('/').slice(-2).join('/')}`
    requestSpy(path, data)
    success({ statusCode: 200, data: { success: true, data: responses[path] ?? {} } })
  },
  createSelectorQuery: () => ({
    in() { return this },
    select: (selector: string) => ({
      fields: (_: object, callback: (position?: object) => void) => ({ exec: () => callback(positions[selector]) }),
    }),
  }),
}

it('an edit page loads the record, validates the fields and saves the typed values', async () => {
  const page = openPage('packageGallery/RecordForm', wxFunctions)
  page.instance.onLoad({ id: '7' })
  await vi.waitFor(() => expect(page.dom.textContent).toContain('铭牌编号'), 3000)

  tap(page, '保存')
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '请填写铭牌编号' })))
  const input = [...page.dom.querySelectorAll('wx-input')].at(-1)!
  // At the maximum length, WeChat can cut an emoji in half.
  type(input, '007\uD83D')
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(drawnWith(input), 'typed text is not set again while the user is typing').not.toContain('007')
  tap(page, '保存')
  await vi.waitFor(() => expect(requestSpy)
    .toHaveBeenCalledWith('/gallery/edit', expect.objectContaining({ id: '7', name: '主轴大修', money: '5', e___1: '007' })))
})

it('a form scrolls to a card with a missing value, even if the card has no fields', async () => {
  const page = openPage('packageSinglePage/portal/sendRepair/SendRepairService', wxFunctions)
  page.instance.onLoad({ enterpriseId: '1' })
  await vi.waitFor(() => expect(page.dom.textContent).toContain('回寄信息'), 3000)
  tap(page, '提交')
  // Scrolls the top of the card to 12px below the top of the scroll area.
  await vi.waitFor(() => expect(drawnWith(page.dom.querySelector('wx-scroll-view')!)).toContain(500 + 40 - 100 - 12))
})

it('a sheet creates new picker columns each time it opens, and they start at the selected rows', async () => {
  const page = openPage('packageGallery/Pickers', wxFunctions)
  const findColumns = () => page.dom.querySelector('wx-picker-view')
  let previousColumns: Element | null = null
  for (let i = 0; i < 2; i++) {
    tap(page, '2024-05-06 07时')
    await vi.waitFor(() => expect([null, previousColumns]).not.toContain(findColumns()))
    previousColumns = findColumns()
    expect(drawnWith(previousColumns!)).toContainEqual([44, 4, 5, 7, 8])
    tap(page, '取消')
    await vi.waitFor(() => expect(findColumns()).toBeNull())
  }
})
