import { expect, it, vi } from 'vitest'
import { dialogState } from '@/state/dialog'
import { checkAppUpdate, closeView } from './updates'

vi.mock('@/host/appUpdate', () => ({
  needsManualUpdates: () => true,
  getCurrentNo: (then: (installed: object) => void) => then({ versionCode: 1, versionName: '1.0' }),
}))
vi.mock('@/host/system', async original => ({ ...await original<object>(), systemInfo: () => ({ platform: 'android' }) }))
vi.mock('@/host/http', () => ({ send: async () => ({ status: 200, body: { data: { download_url: 'new.apk', version_name: '2.0' } } }) }))

it('closes the update dialog when the home page is hidden, even if two checks have found the update', async () => {
  checkAppUpdate()
  checkAppUpdate()
  await vi.waitFor(() => expect(dialogState).toMatchObject({ show: true, title: '发现新版本 2.0' }))
  // Wait until the second check has also finished.
  await new Promise(resolve => setTimeout(resolve))
  closeView()
  expect(dialogState.show).toBe(false)
})
