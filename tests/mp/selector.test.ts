import { expect, it, vi } from 'vitest'
import { openPage, scrollToEnd, tap } from './simulate'

const globals = globalThis as any

it('a selector applies its initial state, and returns the rows that the user has selected', async () => {
  const page = openPage('packageSelector/UserSelector')
  const data = ['周工', '孙工', '李工']
    .map((real_name, index) => ({ id: index + 1, real_name, name: `${real_name}的账号`, is_enable: true }))
  globals.wx.request = ({ success }: any) => success({ statusCode: 200, data: { success: true, data } })
  globals.wx.navigateBack = vi.fn()

  const emit = vi.fn()
  const stateListener = new Promise<(state: object) => void>((resolve) => {
    page.instance.getOpenerEventChannel = () => ({ on: (_: string, listen: any) => resolve(listen), emit })
  })
  page.instance.onLoad({})
  ;(await stateListener)({ isMulti: true, value: ['2'], valueStr: ['老孙'] })

  await vi.waitFor(() => expect(page.dom.textContent).toMatch(/周工.*孙工.*李工.*确定\(1\)/s), 3000)
  tap(page, '李工')
  await vi.waitFor(() => tap(page, '确定(2)'))
  await vi.waitFor(() => expect(emit)
    .toHaveBeenCalledWith('changeBack', expect.objectContaining({ value: [2, 3], valueStr: ['老孙', '李工的账号'] })))
})

it('a tap selects the correct row after the list has loaded more rows', async () => {
  const page = openPage('packageSelector/DeviceSelector')
  const rows = Array.from({ length: 23 }, (_, index) => ({ id: index + 1, name: `机床${index + 1}`, code: `SB${index + 1}` }))
  globals.wx.request = ({ data: { pageNo, pageSize }, success }: any) =>
    success({ statusCode: 200, data: { success: true, data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), count: rows.length } })
  const emit = vi.fn()
  page.instance.getOpenerEventChannel = () => ({ on: (_: string, listen: any) => listen({ isMulti: true }), emit })
  page.instance.onLoad({})

  for (const last of ['机床10', '机床20', '机床23']) {
    await vi.waitFor(() => expect(page.dom.textContent).toContain(last), 3000)
    scrollToEnd(page)
  }
  for (const name of ['机床2', '机床8', '机床13', '机床23'])
    tap(page, name)
  await vi.waitFor(() => tap(page, '确定(4)'))
  await vi.waitFor(() => expect(emit).toHaveBeenCalledWith('changeBack', expect.objectContaining({ value: [2, 8, 13, 23] })))
})
