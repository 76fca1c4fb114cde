import { expect, it, vi } from 'vitest'
import { openPage, tap } from './simulate'

const platform = globalThis as any

it('a selector takes its start state, draws rows in its frame, hears taps on them and answers', async () => {
  const page = openPage('packageSelector/UserSelector')
  const data = ['周工', '孙工', '李工'].map((real_name, at) => ({ id: at + 1, real_name, name: `${real_name}的账号`, is_enable: true }))
  platform.wx.request = ({ success }: any) => success({ statusCode: 200, data: { success: true, data } })
  platform.wx.navigateBack = vi.fn()

  const emit = vi.fn()
  const started = new Promise<(start: object) => void>((resolve) => {
    page.instance.getOpenerEventChannel = () => ({ on: (_: string, listen: any) => resolve(listen), emit })
  })
  page.instance.onLoad({})
  ;(await started)({ isMulti: true, value: ['2'], valueStr: ['老孙'] })

  await vi.waitFor(() => expect(page.dom.textContent).toMatch(/周工.*孙工.*李工.*确定\(1\)/s), 3000)
  tap(page, '李工')
  await vi.waitFor(() => tap(page, '确定(2)'))
  await vi.waitFor(() => expect(emit).toHaveBeenCalledWith('changeBack', expect.objectContaining({ value: [2, 3], valueStr: ['老孙', '李工的账号'] })))
})
