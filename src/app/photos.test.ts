import { expect, it, vi } from 'vitest'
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
vi.mock('@/host/jsonp', () => ({ requestJsonp: async () => ({ status: 0, result: { address: '江苏省苏州市虎丘区' } }) }))

it('uses the map key of the build settings until the branding has loaded', async () => {
  const shot = { time: Date.now(), position: { latitude: 31.3, longitude: 120.4 } }
  expect(await getWatermarkAddress(shot, true)).toContain('江苏省 苏州市 虎丘区')
})

it('shows why a photo can\'t be uploaded', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('wx', {})
  await expect(preparePhoto({ url: 'browser://store/1.jpg', size: Infinity }, false, '')).rejects.toThrow('文件上传失败:此文件已不在本机上')
})
