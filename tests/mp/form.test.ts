import { expect, it, vi } from 'vitest'
import { drawnWith, openPage, tap, type } from './simulate'

it('an edit page fills its fields from the record, checks them and saves what was typed', async () => {
  const answers: Record<string, unknown> = {
    '/field/list': [{ id: 1, name: 'e___1', label: '铭牌编号', type: 'text_ipt', module: 'gallery', must_fill: 1 }],
    '/gallery/detail': { id: 7, name: '主轴大修', money: '5', fieldValueList: [] },
  }
  const sent = vi.fn()
  const showToast = vi.fn()
  const page = openPage('packageGallery/RecordForm', {
    showToast,
    request({ url, data, success }: any) {
      const path = `/${url.split('/').slice(-2).join('/')}`
      sent(path, data)
      success({ statusCode: 200, data: { success: true, data: answers[path] ?? {} } })
    },
  })
  page.instance.onLoad({ id: '7' })
  await vi.waitFor(() => expect(page.dom.textContent).toContain('铭牌编号'), 3000)

  tap(page, '保存')
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '请填写铭牌编号' })))
  const input = [...page.dom.querySelectorAll('wx-input')].at(-1)!
  type(input, '007')
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(drawnWith(input), 'sent back to somebody who types on').not.toContain('007')
  tap(page, '保存')
  await vi.waitFor(() => expect(sent).toHaveBeenCalledWith('/gallery/edit', expect.objectContaining({ id: '7', name: '主轴大修', money: '5', e___1: '007' })))
})
