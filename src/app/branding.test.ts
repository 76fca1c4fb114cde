import { beforeEach, expect, it, vi } from 'vitest'
import { send } from '@/host/http'
import { siteInfo } from '@/siteInfo'
import { dialogState } from '@/state/dialog'
import { globalData } from '@/state/session'
import { loadBranding, mapClient } from './branding'

vi.mock('@/host/http', () => ({ send: vi.fn() }))
vi.mock('@/host/loadingIndicator', () => ({ showBarLoading: () => {}, hideBarLoading: () => {} }))
vi.mock('@/host/system', () => ({ reportError: () => {} }))

const brandPath = '/enterprise/get_mini_app_setting'
const keyPath = '/enterprise/get_tencent_map_key'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

it('requests only what is still missing on each call, and shows only the first error', async () => {
  const responses: Record<string, unknown> = {}
  vi.mocked(send).mockImplementation(async ({ url }) => {
    const body = responses[url.replace(globalData.api_root, '')]
    if (!body)
      throw Object.assign(new Error('cut'), { errMsg: 'request:fail' })
    return { status: 200, body, errMsg: '' }
  })
  const loadTwice = async () => {
    vi.mocked(send).mockClear()
    dialogState.show = false
    await Promise.all([loadBranding(), loadBranding()])
    return [vi.mocked(send).mock.calls.map(([{ url }]) => url.replace(globalData.api_root, '')), dialogState.show]
  }
  expect(await loadTwice()).toEqual([[brandPath], true])
  expect(await loadTwice()).toEqual([[brandPath], false])
  responses[brandPath] = '<html>502</html>'
  expect(await loadTwice()).toEqual([[brandPath], false])
  // The map key is loaded even if the branding request was rejected.
  responses[brandPath] = { success: false, msg: '系统繁忙' }
  expect(await loadTwice()).toEqual([[brandPath, keyPath], false])
  responses[keyPath] = { data: 'map-key' }
  expect(await loadTwice()).toEqual([[brandPath, keyPath], false])
  responses[brandPath] = { data: {} }
  expect(await loadTwice()).toEqual([[brandPath], false])
  expect([siteInfo.name, siteInfo.qqMapKey, Boolean(mapClient)]).toEqual(['Orvanta', 'map-key', true])
  expect(await loadTwice()).toEqual([[], false])
})
