import { expect, it, vi } from 'vitest'
import { requestJsonp } from '@/host/jsonp'
import { UserError } from '@/utils/userError'
import { getWatermarkAddress, preparePhoto } from './photos'

vi.hoisted(() => {
  vi.stubEnv('VITE_QQ_MAP_KEY', 'own-key')
  vi.stubEnv('VITE_BRAND_ENTERPRISE_ID', '7')
})
vi.mock('@/api/app', () => ({ loadAppSetting: () => new Promise(() => {}) }))
vi.mock('@/api/common', () => ({ appendMiniLog: async () => {} }))
vi.mock('@/api/commonConfig', () => ({ getByModule: async () => ({ data: {} }) }))
vi.mock('@/host/canvas', () => ({ renderImage: () => Promise.reject(new UserError('此文件已不在本机上')) }))
vi.mock('@/host/jsonp', () => ({ requestJsonp: vi.fn(async () => ({ status: 0, result: { address: '江苏省苏州市虎丘区' } })) }))

const shot = { time: Date.now(), position: { latitude: 31.3, longitude: 120.4 } }

it('uses the map key of the build settings until the branding has loaded', async () => {
  expect(await getWatermarkAddress(shot, true)).toContain('江苏省 苏州市 虎丘区')
})

it('returns the coordinates if the map service finds no address', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.mocked(requestJsonp).mockResolvedValueOnce({ status: 121, message: 'quota exceeded' })
  expect(await getWatermarkAddress(shot, true)).toBe('120.4,31.3')
})

it('shows why a photo can\'t be uploaded', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('wx', {})
  await expect(preparePhoto({ url: 'browser://store/1.jpg', size: Infinity }, false, '')).rejects.toThrow('文件上传失败:此文件已不在本机上')
})
